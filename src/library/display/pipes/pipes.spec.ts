/*
 * Calls the pipes directly as plain classes, without a test bed, which works because they inject
 * nothing.
 */
import { DataSourceType } from '@sdk';
import { defaultUsersSourceConfig } from '@library/data/sources/to-source-config';
import { ArrayFilterPipe, FlattenPipe } from './list-pipes';
import { ScMappingsPipe } from './sc-mappings-pipe';

it('leaves out excluded items', () => {
  const pipe = new ArrayFilterPipe();
  expect(pipe.transform(['a', 'b', 'c'], ['b'])).toEqual(['a', 'c']);
  expect(pipe.transform(['a'])).toEqual(['a']);
  expect(pipe.transform(null, ['b'])).toEqual([]);
});

it('lists the nodes of a tree', () => {
  // A null list of children and a missing one both make a leaf.
  const [first, second] = [{ id: 1, children: null }, { id: 2 }];
  const root = { id: 0, children: [first, second] };
  const pipe = new FlattenPipe();
  expect(pipe.transform<object>([root], 'children' as never)).toEqual([root, first, second]);
  // Without the name of the children's property only the top level comes back.
  expect(pipe.transform([root])).toEqual([root]);
});

it('gives the mappings of a source, and none of a named one', () => {
  const pipe = new ScMappingsPipe();
  expect(Object.keys(pipe.transform(defaultUsersSourceConfig())!.mappingsTo)).toEqual(['_id', '_display']);
  // A named source has no mappings member, hence undefined rather than an empty record.
  expect(pipe.transform({ type: DataSourceType.Named, id: 'x' })).toBeUndefined();
});
