import { Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { Field, PublishedContent } from '@sdk';
import { DataDisplayService } from '@library/data/display/data-display-service';
import { KnDataDisplayService } from '@library/display/kn-data-display-service';
import { ContextProvider } from '@library/foundation/expressions/context-provider';
import { MarkdownProvider } from '@library/kit/markdown/markdown-provider';
import { MarkdownService } from '@library/kit/markdown/markdown-service';
import { ContentDisplayService } from '../content-display-service';
import { CollectionItem } from '../renderers/collection-item';
import { Page } from '../renderers/page';

/** What the displays of fields need; pictures tell by their address how wide they were asked for. */
export function provideContent(published: Partial<PublishedContent> = {}): void {
  const content: Partial<PublishedContent> = {
    buildImageUrl: ({ url }, { width } = {}) => `data:image/svg+xml,${url}-${width}`,
    ...published,
  };
  TestBed.configureTestingModule({
    providers: [
      provideTranslateService(),
      { provide: PublishedContent, useValue: content },
      { provide: ContextProvider, useValue: { get: () => ({}) } },
      { provide: DataDisplayService, useExisting: KnDataDisplayService },
      { provide: MarkdownProvider, useClass: MarkdownService },
    ],
  });
}

export async function show(component: Type<unknown>, inputs: Record<string, unknown>) {
  const fixture = TestBed.createComponent(component);
  const set = async (changed: Record<string, unknown>) => {
    for (const [name, value] of Object.entries(changed)) fixture.componentRef.setInput(name, value);
    await fixture.whenStable();
  };
  await set(inputs);
  return { element: fixture.nativeElement as HTMLElement, set };
}

/** One field as items of collections show it. */
export async function showValue(field: Field, value: unknown): Promise<HTMLElement> {
  const definition = { identifier: 'x', fields: [{ identifier: 'it', ...field }] };
  const service = TestBed.inject(ContentDisplayService);
  return (await show(CollectionItem, { ...(await service.renderCompound(definition, { id: 1, it: value })) }))
    .element;
}

/** One field as pages show it. */
export async function showOnPage(field: Field): Promise<HTMLElement> {
  const service = TestBed.inject(ContentDisplayService);
  return (await show(Page, { ...(await service.renderPage({ fields: [field] })) })).element;
}
