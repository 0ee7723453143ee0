import { StructureNode, StructureNodeType } from '@sdk';
import { findContentTarget } from './content-target';

const { Form, Page, Empty } = StructureNodeType;

it.each<[string, Record<string, string>, Partial<StructureNode> | null, object]>([
  [
    'the form of a node',
    { identifier: 'x' },
    { type: Form, definitionIdentifier: 'incident', tags: ['a'] },
    { type: 'Form', identifier: 'incident', tags: ['a'] },
  ],
  ['the page of a node', {}, { type: Page, id: 7 }, { type: 'Page', id: 7 }],
  ['a home page without content', {}, { type: Empty }, { type: 'Custom' }],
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
