import { Compound, Q, Query, SortDirections } from '@sdk';
import { selectCompounds } from './select-compounds';

const sites: Compound[] = [
  { id: 1, name: 'Bridge deck', area: 12, unit: { id: 'north' }, tags: ['water', 'crane'] },
  { id: 2, name: 'Café & ferry pier', area: 9, tags: ['water'] },
  { id: 3, name: 'West tower', area: 100, unit: { id: 'west' } },
];

it.each<[string, Query | undefined, number[]]>([
  ['everything without a query', undefined, [1, 2, 3]],
  ['ids that are texts', new Query().in('id', ['3', '1']), [1, 3]],
  ['conditions inside others', new Query().and(Q.gt('area', 9), Q.not(Q.eq('unit.id', 'west'))), [1]],
  ['one of several', new Query().or(Q.eq('tags', 'crane'), Q.eq('name', 'West tower')), [1, 3]],
  ['what is missing', new Query().ne('unit.id', 'north').le('area', 9), [2]],
  ['parts of texts', new Query().contains('name', 'TOWER'), [3]],
  ['words anywhere', new Query().q('water café'), [2]],
  ['a page in an order', new Query().sort('area', SortDirections.Descending).limit(2, 1), [1, 2]],
])('selects %s', (_, query, expected) =>
  expect(selectCompounds(sites, query).map(({ id }) => id)).toEqual(expected),
);
