/*
 * Renders views, collection items and pages and reads what their field hosts show. Definitions for
 * compounds come from the asynchronous adapter, pages from the synchronous transformer. Each test
 * starts from the providers of provideContent and must make its own changes to them before it
 * first injects or renders anything.
 */
import { Component, input } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Field, FieldTemplate, FieldType } from '@sdk';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { ComponentRegistryType } from '@library/foundation/forms/component-registry';
import { ContextProvider } from '@library/foundation/expressions/context-provider';
import { RuntimeDefinitionAdapter } from '@library/form-engine/definition/runtime-definition-adapter';
import { RuntimeDefinitionTransformer } from '../runtime-definition-transformer';
import { provideContent, show } from '../testing/show-content';
import { CollectionItem } from './collection-item';
import { CollectionItemComponentRegistry } from './content-registries';
import { Page } from './page';
import { View } from './view';

const { Bool, DateTime, ImageList, Separator, Text } = FieldType;

beforeEach(() => provideContent());

/**
 * Gives one entry for each host, so a field without a value counts as an empty string.
 */
const textsIn = (element: HTMLElement) =>
  [...element.querySelectorAll('kn-field')].map(({ textContent }) => textContent.trim());

/**
 * Injecting creates the test module, which takes no further configuration afterwards.
 */
const adapt = (fields: Field[]) =>
  TestBed.inject(RuntimeDefinitionAdapter).transform({ identifier: 'visit', fields });

describe('A view', () => {
  it('shows the values of its named fields in their order, and nothing of the record before', async () => {
    // The Separator has no identifier, so the base class drops it and two hosts remain.
    const definition = await adapt([
      { type: Text, identifier: 'name' },
      { type: Separator },
      { type: DateTime, identifier: 'at' },
    ]);
    const { element, set } = await show(View, { definition });
    expect(element.textContent).toBe('');
    // The members stand in another order than the fields, and id belongs to no field: the
    // definition alone decides what is shown and where.
    await set({ compound: { id: 1, at: '2024-03-01T10:00:00', name: 'North' } });
    expect(textsIn(element)).toEqual(['North', '2024-03-01T10:00:00']);
    // Leaves out the date, which would linger if the host of the former compound were kept with
    // its content.
    await set({ compound: { id: 2, name: 'South' } });
    expect(textsIn(element)).toEqual(['South', '']);
    // innerText leaves out what styles hide, whereas textContent would include it.
    expect(element.innerText).not.toContain(CommonTK.LabelNothingHere);
    await set({ compound: { id: 3, name: '' } });
    expect(element.innerText).toContain(CommonTK.LabelNothingHere);
  });
});

describe('An item of a collection', () => {
  // A function, so that a test can still add providers before the adapter is injected.
  const open = async () =>
    show(CollectionItem, {
      definition: await adapt([{ type: Bool, identifier: 'open' }]),
      compound: { id: 1, open: false },
    });

  it('shows more types of fields', async () => {
    // False is not blank. Bool has a display in the table for items but none in that for views.
    expect(textsIn((await open()).element)).toEqual(['false']);
  });

  it('says what each value is', async () => {
    // The user lacks the Admin role that the last field asks for. This has to precede the call of
    // adapt.
    TestBed.overrideProvider(ContextProvider, { useValue: { get: () => ({ user: { roles: ['Clerk'] } }) } });
    const fields = [
      { type: Bool, identifier: 'open', label: 'Open' },
      { type: Text, identifier: 'note', label: 'Note' },
      { type: FieldType.Cost, identifier: 'price', label: 'Price' },
      { type: Text, identifier: 'secret', label: 'Secret', visibleTo: 'Admin' },
    ];
    const { element } = await show(CollectionItem, {
      definition: await adapt(fields),
      compound: { id: 1, open: true, price: { amount: 5, currency: 'EUR' }, secret: 'x' },
    });
    // Only the first field is left: note has no value and so no label, Cost has no display for
    // items, and secret is not for a Clerk.
    expect(element.innerText.split(/\s+/)).toEqual(['Open', 'true']);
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
    // TextDisplay would have given "false" for the same value, so this text can only come from the
    // bound component.
    expect(textsIn((await open()).element)).toEqual(['Closed']);
  });
});

describe('A page', () => {
  it('says so when it has nothing to show', async () => {
    // Pages have no display for Text, so a page can have a field and still nothing to show.
    const page = TestBed.inject(RuntimeDefinitionTransformer).transform({ fields: [{ type: Text }] });
    const { element } = await show(Page, { page });
    expect(element.innerText).toContain(CommonTK.LabelNothingHere);
  });

  it('lays out its fields as their templates say', async () => {
    const fields = [{ type: ImageList, template: FieldTemplate.Left }, { type: ImageList }];
    const page = TestBed.inject(RuntimeDefinitionTransformer).transform({ fields });
    const { element } = await show(Page, { page });
    const [picture, text] = element.querySelectorAll('kn-field');
    // The class joins type and template with two dashes. Without a template the binding is
    // undefined and adds no class.
    expect([picture.classList, text.classList].map((classes) => classes.contains('ImageList--left'))).toEqual(
      [true, false],
    );
  });
});
