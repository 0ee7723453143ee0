/*
 * Checks how the service joins published content with the items that its lists of links name, and
 * what it does when those cannot be had. Each test gets its service from open(), which puts a
 * plain object in the place of PublishedContent, while the adapters that the service injects stay
 * the real ones. Calls therefore run through the whole service and end at the functions of that
 * object, where the tests set the answers and count the questions.
 */
import { TestBed } from '@angular/core/testing';
import { ErrorType, Field, FieldType, KnError, PublishedContent, Query } from '@sdk';
import { ContentDisplayService } from './content-display-service';

const { LinkList, Text } = FieldType;
const sites: Field = { type: LinkList, identifier: 'sites', definitionIdentifier: 'site' };
const siteDefinition = { identifier: 'site', fields: [{ type: Text, identifier: 'city' }] };
const north = { id: 'a', name: 'North', city: 'Turin' };

/**
 * What a test passes is spread last and so replaces the default answers. To be called once in a
 * test: TestBed refuses a new configuration after something was injected.
 */
function open(published: Partial<PublishedContent> = {}) {
  const content = {
    getCollectionDefinition: vi.fn().mockResolvedValue(siteDefinition),
    queryCollection: vi.fn().mockResolvedValue([north]),
    ...published,
  };
  TestBed.configureTestingModule({ providers: [{ provide: PublishedContent, useValue: content }] });
  return { content, service: TestBed.inject(ContentDisplayService) };
}

describe('Published content', () => {
  it('does not wait for the items of its lists', async () => {
    // Stays pending for good, so a getPage that waited for a definition or for items would run
    // into the time limit of the test.
    const never = new Promise<never>(() => undefined);
    const { service } = open({
      getPage: async () => ({ id: 'p', fields: [{ ...sites, value: [{ id: 'a' }] }] }),
      getCollectionDefinition: () => never,
      queryCollection: () => never,
    });
    expect((await service.getPage('p')).page.fields).toMatchObject([{ value: [{ id: 'a' }], tags: [] }]);
  });

  it('can be had with the items that it links to, and what was received stays as it was', async () => {
    // One link appears twice, and one names an item that the query does not return.
    const view = { id: 'v', sites: [{ id: 'a', name: 'Old name' }, { id: 'gone' }, { id: 'a' }] };
    // The copy has to be taken before the call. Resolving links writes the values of the items
    // into the link objects themselves, and only the clone made in renderCompound keeps them out
    // of the view.
    const received = structuredClone(view);
    const { content, service } = open();
    const published = { identifier: 'v', fields: [{ type: Text }, sites] };
    const { definition, compound } = await service.renderCompound(published, view);
    // The values of the item win over those of the link, so 'Old name' becomes 'North'. The mark
    // of a missing item is kept in foundItems, not on the link, which is why { id: 'gone' } is
    // still equal.
    expect(compound['sites']).toEqual([north, { id: 'gone' }, north]);
    expect(definition.fields[1].fields).toMatchObject(siteDefinition.fields);
    expect(view).toEqual(received);
    // Ids are sent as they come, the repeated one included, and three of them fit into one query.
    expect(content.queryCollection).toHaveBeenCalledExactlyOnceWith(
      'site',
      new Query().in('id', ['a', 'gone', 'a']),
      undefined,
    );
  });

  it('resolves the lists of a page, whose fields need no name', async () => {
    // On a page the value sits in the field itself, so no identifier is needed to look it up as in
    // a compound.
    const page = { id: 'p', fields: [{ ...sites, identifier: undefined, value: [{ id: 'a' }] }] };
    const { service } = open();
    const { page: shown } = await service.renderPage(page);
    expect(shown.fields[0]).toMatchObject({ value: [north], fields: siteDefinition.fields, tags: [] });
    expect(page.fields[0].value).toEqual([{ id: 'a' }]);
    // A page that was already transformed comes back as the same object, its fields resolved anew.
    expect((await service.renderPage(shown)).page).toBe(shown);
  });

  it('asks for the items of a long list in parts, since no address holds all their ids', async () => {
    const items = Array.from({ length: 250 }, (_, id) => ({ id, name: `Site ${id}` }));
    const queryCollection = vi.fn(async (_: string, query?: Query) => {
      // The condition made by in() holds the name of the property first and then the ids, under
      // value.
      const [, ids] = query!.args[0].args!;
      return items.filter(({ id }) => (ids.value as number[]).includes(id));
    });
    const { service } = open({ queryCollection });
    const links = items.map(({ id }) => ({ id }));
    expect(await service.convertLinksToCompounds('site', links)).toEqual(items);
    // With 100 ids to a query, 250 links are asked for as 100, 100 and 50. The comparison above
    // also proves that the order of the links survives the joining of the parts.
    expect(queryCollection).toHaveBeenCalledTimes(3);
  });

  // Each row breaks one of the conditions in linkItemsOf, which then returns the field before
  // anything is fetched. The definition and the items are requested together, so no call for the
  // one also speaks for the other.
  it.each<[string, Partial<Field>, unknown]>([
    ['is empty', {}, []],
    ['is no list', {}, 'a'],
    ['names no collection', { definitionIdentifier: undefined }, [{ id: 'a' }]],
    ['holds no links', { type: FieldType.FileList }, [{ id: 'a' }]],
  ])('asks for no items where a value %s', async (_, field, value) => {
    const { content, service } = open();
    const definition = { identifier: 'x', fields: [{ ...sites, ...field }] };
    const { compound } = await service.renderCompound(definition, { id: 1, sites: value });
    expect(compound['sites']).toEqual(value);
    expect(content.getCollectionDefinition).not.toHaveBeenCalled();
  });

  // A missing definition turns into a NotFound error in the service, and getLinkedItems answers
  // null to that as it does to Forbidden. The field is then filtered out, and the text beside it
  // remains.
  it.each([
    ['may not be read', { queryCollection: () => Promise.reject(new KnError('No', ErrorType.Forbidden)) }],
    ['is gone', { getCollectionDefinition: async () => undefined as never }],
  ])('is shown without a list whose collection %s', async (_, published) => {
    const { service } = open(published);
    const fields = [
      { type: Text, value: 'Hello' },
      { ...sites, value: [{ id: 'a' }] },
    ];
    const { page } = await service.renderPage({ fields });
    expect(page.fields.map(({ value }) => value)).toEqual(['Hello']);
  });

  it('fails as the platform does, and says so when there is nothing', async () => {
    // A server error is not among those that mean an unreadable collection, so the very same
    // object has to reach the caller.
    const busy = new KnError('Busy', ErrorType.Server);
    const { service } = open({
      queryCollection: () => Promise.reject(busy),
      getPage: async () => undefined as never,
      getCollectionItem: async () => undefined as never,
    });
    await expect(service.renderPage({ fields: [{ ...sites, value: [{ id: 'a' }] }] })).rejects.toBe(busy);
    const missing = { type: ErrorType.NotFound };
    await expect(service.getPage('x')).rejects.toMatchObject(missing);
    // The definition is found here by the default answer, so the error comes from the missing
    // item.
    await expect(service.getCollectionItem('site', 'x')).rejects.toMatchObject(missing);
  });
});
