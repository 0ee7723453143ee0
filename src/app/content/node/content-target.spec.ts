import { StructureNode, StructureNodeType } from '@sdk';
import { findContentTarget } from './content-target';

const { Custom, Form, Page, Empty, View } = StructureNodeType;

it.each<[string, Record<string, string>, Partial<StructureNode> | null, object]>([
  [
    'the form of a node',
    { identifier: 'x' },
    { type: Form, definitionIdentifier: 'incident', tags: ['a'] },
    { type: 'Form', identifier: 'incident', tags: ['a'] },
  ],
  ['the page of a node', {}, { type: Page, id: 7 }, { type: 'Page', id: 7 }],
  ['nothing for a home page without content', {}, { type: Empty }, {}],
  [
    'the screen of a node that has its own',
    { identifier: 'register' },
    { type: Custom, definitionIdentifier: 'register' },
    { type: 'custom/register', identifier: 'register' },
  ],
  [
    'the screen that a tag asks for',
    {},
    { type: View, definitionIdentifier: 'start', tags: ['directory'] },
    { type: 'directory', identifier: 'start', tags: ['directory'] },
  ],
  ['a tag without content', {}, { type: Empty, tags: ['report'] }, { tags: ['report'] }],
  ['what only the project knows', { identifier: 'incident' }, null, { identifier: 'incident' }],
])('finds %s', (_, params, node, expected) => {
  expect(findContentTarget({ data: {}, params }, node as StructureNode)).toEqual(expected);
});

it('finds a record, and the form of a new one', () => {
  const find = (id: string) =>
    findContentTarget({
      data: { contentType: 'Form' },
      params: { bucket: 'b', id, $definition: 'incident' },
    });
  expect(find('7')).toEqual({ type: 'Form', bucket: 'b', id: '7' });
  expect(find('new')).toEqual({ type: 'Form', bucket: 'b', identifier: 'incident' });
});
