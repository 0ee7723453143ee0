/*
 * Prepares the test module and renders content for specs. provideContent has to run first, since
 * the other helpers inject from the module or create components in it. show does the rendering,
 * and the two helpers after it build on it, one for a single value in a collection item and one
 * for fields on a page.
 */
import { Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { Field, PublishedContent } from '@sdk';
import { DataDisplayService } from '@library/data/display/data-display-service';
import { KnDataDisplayService } from '@library/display/kn-data-display-service';
import { ContextProvider } from '@library/foundation/expressions/context-provider';
import { MarkdownProvider } from '@library/kit/markdown/markdown-provider';
import { MarkdownService } from '@library/kit/markdown/markdown-service';
import { RuntimeDefinitionAdapter } from '@library/form-engine/definition/runtime-definition-adapter';
import { CollectionItem } from '../renderers/collection-item';
import { Page } from '../renderers/page';
import { RuntimeDefinitionTransformer } from '../runtime-definition-transformer';

/** What the displays of fields need; pictures tell by their address how wide they were asked for. */
export function provideContent(published: Partial<PublishedContent> = {}): void {
  // Members given by a spec are spread last and so win. By default, an image with the url "a"
  // asked for at width 200 gets an address that ends in "a-200".
  const content: Partial<PublishedContent> = {
    buildImageUrl: ({ url }, { width } = {}) => `data:image/svg+xml,${url}-${width}`,
    ...published,
  };
  // The context is empty, so it has no user; a spec about roles overrides it.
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
  // Sets all the changed inputs first and then waits once, so that a spec reads the element only
  // after it has settled.
  const set = async (changed: Record<string, unknown>) => {
    for (const [name, value] of Object.entries(changed)) fixture.componentRef.setInput(name, value);
    await fixture.whenStable();
  };
  await set(inputs);
  return { element: fixture.nativeElement as HTMLElement, set };
}

/** One field as items of collections show it. */
export async function showValue(field: Field, value: unknown): Promise<HTMLElement> {
  // Pass a field without an identifier: one of its own would replace "it", the name under which
  // the value is stored below.
  const received = { identifier: 'x', fields: [{ identifier: 'it', ...field }] };
  const definition = await TestBed.inject(RuntimeDefinitionAdapter).transform(received);
  return (await show(CollectionItem, { definition, compound: { id: 1, it: value } })).element;
}

/** Fields as pages show them. */
export async function showOnPage(...fields: Field[]): Promise<HTMLElement> {
  // The transformer works on a structured clone, so the caller's fields stay unchanged, but they
  // may not hold functions.
  const page = TestBed.inject(RuntimeDefinitionTransformer).transform({ fields });
  return (await show(Page, { page })).element;
}
