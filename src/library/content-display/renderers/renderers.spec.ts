import { Component, Type, input } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Field, FieldTemplate, FieldType } from '@sdk';
import { ContextProvider } from '@library/foundation/expressions/context-provider';
import { ComponentRegistryType } from '@library/foundation/forms/component-registry';
import { RuntimeDefinitionAdapter } from '@library/form-engine/definition/runtime-definition-adapter';
import { RuntimeDefinitionTransformer } from '../runtime-definition-transformer';
import { CollectionItem } from './collection-item';
import { CollectionItemComponentRegistry } from './content-registries';
import { Page } from './page';
import { View } from './view';

const { Bool, DateTime, ImageList, Separator, Text } = FieldType;

beforeEach(() =>
  TestBed.configureTestingModule({
    providers: [{ provide: ContextProvider, useValue: { get: () => ({}) } }],
  }),
);

async function show(renderer: Type<unknown>, inputs: Record<string, unknown>) {
  const fixture = TestBed.createComponent(renderer);
  const set = async (changed: Record<string, unknown>) => {
    for (const [name, value] of Object.entries(changed)) fixture.componentRef.setInput(name, value);
    await fixture.whenStable();
  };
  await set(inputs);
  const element: HTMLElement = fixture.nativeElement;
  const texts = () => [...element.querySelectorAll('kn-field')].map(({ textContent }) => textContent.trim());
  return { element, set, texts };
}

const adapt = (fields: Field[]) =>
  TestBed.inject(RuntimeDefinitionAdapter).transform({ identifier: 'visit', fields });

describe('A view', () => {
  it('shows the values of its named fields in their order, and nothing of the record before', async () => {
    const definition = await adapt([
      { type: Text, identifier: 'name' },
      { type: Separator },
      { type: DateTime, identifier: 'at' },
    ]);
    const { element, set, texts } = await show(View, { definition });
    expect(element.textContent).toBe('');
    await set({ compound: { id: 1, at: '2024-03-01T10:00:00', name: 'North' } });
    expect(texts()).toEqual(['North', '2024-03-01T10:00:00']);
    await set({ compound: { id: 2, name: 'South' } });
    expect(texts()).toEqual(['South', '']);
  });
});

describe('An item of a collection', () => {
  const open = async () =>
    show(CollectionItem, {
      definition: await adapt([{ type: Bool, identifier: 'open' }]),
      compound: { id: 1, open: false },
    });

  it('shows more types of fields', async () => {
    expect((await open()).texts()).toEqual(['false']);
  });

  it('is shown by what the application has bound', async () => {
    @Component({ selector: 'kn-own-display', template: `{{ content() ? 'Open' : 'Closed' }}` })
    class OwnDisplay {
      readonly content = input();
    }
    const useValue = { type: ComponentRegistryType.Display, get: () => OwnDisplay };
    TestBed.configureTestingModule({
      providers: [{ provide: CollectionItemComponentRegistry, useValue }],
    });
    expect((await open()).texts()).toEqual(['Closed']);
  });
});

describe('A page', () => {
  it('lays out its fields as their templates say', async () => {
    const fields = [{ type: ImageList, template: FieldTemplate.Left }, { type: Text }];
    const page = TestBed.inject(RuntimeDefinitionTransformer).transform({ fields });
    const error = vi.spyOn(console, 'error').mockReturnValue();
    const { element } = await show(Page, { page });
    const [picture, text] = element.querySelectorAll('kn-field');
    expect([picture.classList, text.classList].map((classes) => classes.contains('ImageList--left'))).toEqual(
      [true, false],
    );
    error.mockRestore();
  });
});
