import { Route, UrlSegment } from '@angular/router';
import { StructureNodeType, TableSourceType } from '@sdk';
import { ContentTypeName, ListedRecords } from './content-screen';
import { OuterContent, findContentTarget } from './content-target';

const { Custom, Form, Page, Empty, FormBucket, View } = StructureNodeType;
const { Bucket, Company, Users } = TableSourceType;

/** What the project knows, apart from its navigation. */
const published: Record<string, ContentTypeName> = { incident: 'Form', sites: 'Collection' };

/**
 * The bucket is set for each source type, so the user and company rows also show that it is left
 * out of their targets. Without a form, the choice ends in undefined, as when the user turns away.
 */
const table = (sourceType: TableSourceType, form?: string): OuterContent => ({
  type: 'Table',
  identifier: 'list',
  records: {
    sourceType,
    bucket: 'claims',
    // Tells a form's name from a record's id: "claim" opens an empty form without a bucket, "7"
    // the record 7 in "claims".
    isForm: async (name) => name === 'claim',
    chooseForm: async () => form,
  } satisfies ListedRecords,
});

/**
 * The path becomes the last URL segment, which alone decides whether a record is new; params are
 * not derived from it, so a row must keep both in step.
 */
const find = (
  path: string,
  params: object,
  around: object,
  contentType?: ContentTypeName,
  routeConfig: Route | null = null,
) =>
  findContentTarget(
    { url: [new UrlSegment(path, {})], params, data: { contentType }, routeConfig },
    { getContentType: async (name) => published[name], ...around },
  );

// Where a table offers "other" but "claim" is expected, the form named in the address must win
// before chooseForm is asked.
it.each<[string, object, object, object | undefined]>([
  ['incident', { identifier: 'incident' }, {}, { type: 'Form', identifier: 'incident' }],
  ['nowhere', { identifier: 'nowhere' }, {}, { identifier: 'nowhere' }],
  [
    'start',
    { identifier: 'start' },
    { getTags: () => ['directory'] },
    { type: 'directory', identifier: 'start', tags: ['directory'] },
  ],

  [
    'x',
    { identifier: 'x' },
    { node: { type: Form, definitionIdentifier: 'f' } },
    { type: 'Form', identifier: 'f' },
  ],
  ['', {}, { node: { type: Page, id: 7 } }, { type: 'Page', id: 7 }],
  ['t', { identifier: 't' }, { node: { type: FormBucket } }, { type: 'Table', identifier: 't' }],
  ['', {}, { node: { type: Empty } }, {}],
  ['', {}, { node: { type: Empty, tags: ['report'] } }, { tags: ['report'] }],
  [
    'register',
    { identifier: 'register' },
    { node: { type: Custom, definitionIdentifier: 'register' } },
    { type: 'custom/register', identifier: 'register' },
  ],
  [
    '',
    {},
    { node: { type: View, definitionIdentifier: 'start', tags: ['directory'] } },
    { type: 'directory', identifier: 'start', tags: ['directory'] },
  ],

  [
    '7',
    { id: '7' },
    { outer: { type: 'Collection', identifier: 'sites' } },
    { type: 'CollectionItem', identifier: 'sites', id: '7' },
  ],
  ['new', { id: 'new' }, { outer: { type: 'custom/sign-in' } }, { type: 'signIn', id: 'new' }],

  ['7', { id: '7' }, { outer: table(Bucket) }, { type: 'Form', bucket: 'claims', id: '7' }],
  [
    '7',
    { id: '7', mode: 'detail' },
    { outer: table(Bucket) },
    { type: 'Detail', identifier: 'list', bucket: 'claims', id: '7' },
  ],
  ['new', { $definition: 'claim' }, { outer: table(Bucket, 'other') }, { type: 'Form', identifier: 'claim' }],
  ['new', {}, { outer: table(Bucket, 'chosen') }, { type: 'Form', identifier: 'chosen' }],
  ['new', {}, { outer: table(Bucket) }, undefined],
  ['claim', { id: 'claim' }, { outer: table(Bucket) }, { type: 'Form', identifier: 'claim' }],
  [
    'new-company',
    { id: 'new-company' },
    { outer: table(Bucket, 'chosen') },
    { type: 'Form', identifier: 'chosen' },
  ],
  [
    '~new',
    { id: '~new', definitionIdentifier: 'claim' },
    { outer: table(Bucket, 'other') },
    { type: 'Form', identifier: 'claim' },
  ],
  ['7', { id: '7' }, { outer: table(Users) }, { type: 'user', id: '7' }],
  ['7', { id: '7' }, { outer: table(Company) }, { type: 'company', id: '7' }],
  ['new', {}, { outer: table(Company) }, { type: 'company' }],
  ['new-company', { id: 'new-company' }, { outer: table(Company) }, { type: 'company' }],
])('/%s with %o in %o means %o', async (path, params, around, expected) => {
  // toEqual ignores keys that are undefined, so {} stands for a target with nothing known, while
  // undefined means no target at all.
  expect(await find(path, params, around)).toEqual(expected);
});

it.each<[ContentTypeName, object, object]>([
  ['Form', { bucket: 'b', id: '7' }, { bucket: 'b', id: '7' }],
  ['Form', { bucket: 'b', id: 'new', $definition: 'incident' }, { bucket: 'b', identifier: 'incident' }],
  ['Page', { id: '9' }, { id: '9' }],
  ['Table', { identifier: 'claims', $module: '2', id: 'of its record' }, { identifier: 'claims', id: '2' }],
])('an address that names a %s needs nothing around it', async (type, params, expected) => {
  // Either of these would lead elsewhere if it were consulted: the table of users alone would turn
  // the type into "user".
  const around = { node: { type: View, definitionIdentifier: 'start' }, outer: table(Users) };
  expect(await find('x', params, around, type)).toEqual({ type, ...expected });
});

// The URL segment wins over the param of the same name: "incident" over "an answer", "new" over
// "another".
it('takes no answer in the address for a part of it', async () => {
  const answers = { identifier: 'an answer', id: 'another' };
  const isForm = { type: 'Form', identifier: 'incident' };
  expect(await find('incident', answers, {}, undefined, { path: ':identifier' })).toMatchObject(isForm);
  const register = { outer: { type: 'custom/sign-in' } };
  expect(await find('new', answers, register, undefined, { path: ':id' })).toMatchObject({ id: 'new' });
});
