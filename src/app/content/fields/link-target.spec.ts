/*
 * Sets out as tables where a field and its content lead, and which property gives a link its name.
 * Both functions work on plain objects, so nothing of Angular is started.
 */
import { CompoundType, FieldType } from '@sdk';
import { getLinkName } from '@library/content-display/links/link-name';
import { LinkContent, getLinkCommands } from './link-target';

const { Link, LinkList, DefinitionLink, Text } = FieldType;
const { Collection, Form, Page } = CompoundType;
/**
 * Used with several types: the id becomes the text "7" for a collection.
 */
const pier = { definitionIdentifier: 'sites', id: 7 };

// The type of the field goes before that of the content, so the third row leads to an item
// although the content calls itself a page. A page ignores the id, and an id without its
// collection leads nowhere.
it.each<[{ type: FieldType; compoundType?: CompoundType }, LinkContent, string[]]>([
  [{ type: Link }, { compoundType: Page, definitionIdentifier: 'rules', id: 2 }, ['/', 'rules']],
  [{ type: LinkList }, { compoundType: Collection, ...pier }, ['/', 'sites', '7']],
  [{ type: Link, compoundType: Collection }, { compoundType: Page, ...pier }, ['/', 'sites', '7']],
  [{ type: Link }, { compoundType: Collection, definitionIdentifier: 'sites' }, ['/', 'sites']],
  [{ type: Link }, { compoundType: Collection, id: 7 }, []],
  [{ type: Link }, { compoundType: Form, ...pier }, []],
  [{ type: DefinitionLink }, { identifier: 'incident', definitionIdentifier: 'other' }, ['/', 'incident']],
  [{ type: DefinitionLink }, {}, []],
  [{ type: Text }, { compoundType: Page, ...pier }, []],
])('%o with %o leads to %o', (field, content, expected) => {
  expect(getLinkCommands(field, content)).toEqual(expected);
});

// An empty recordName ends the search, although a name follows it. An _id alone is no name.
it.each([
  [{ name: 'Pier', _title: 'The pier' }, 'The pier'],
  [{ _id: 7, code: 'HB-07', place: 'Quay' }, 'HB-07'],
  [{ recordName: '', name: 'Pier' }, ''],
  [{ _id: 7 }, ''],
])('%o is called "%s"', (content, expected) => expect(getLinkName(content)).toBe(expected));
