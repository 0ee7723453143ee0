/*
 * Runs selectCompounds over three fixed sites and compares the ids it returns, so that each case
 * checks the order as well as the selection.
 */
import { Compound, Q, Query, SortDirections } from '@sdk';
import { selectCompounds } from './select-compounds';

const [quay, pier] = ['quay', 'pier'].map((id) => ({ id, label: id }));

/**
 * The path of pier lists quay before pier itself, so a search below quay finds sites 1 and 3; site
 * 2 has no unit at all.
 */
const sites: Compound[] = [
  { id: 1, name: 'Bridge deck', area: 12, unit: { ...pier, path: [quay, pier] }, tags: ['water', 'crane'] },
  { id: 2, name: 'Café & ferry pier', area: 9, price: { amount: 950, currency: 'EUR' }, tags: ['water'] },
  { id: 3, name: 'West tower', area: 100, unit: { ...quay, path: [quay] } },
];

// In the last case the areas 100, 12 and 9 give the order 3, 1, 2; an offset of 1 skips site 3 and
// leaves 1 and 2.
it.each<[string, Query | undefined, number[]]>([
  ['everything without a query', undefined, [1, 2, 3]],
  ['ids that are texts', new Query().in('id', ['3', '1']), [1, 3]],
  ['conditions inside others', new Query().and(Q.gt('area', 9), Q.not(Q.eq('unit.id', 'quay'))), [1]],
  ['one of several', new Query().or(Q.eq('tags', 'crane'), Q.eq('name', 'West tower')), [1, 3]],
  ['what is missing', new Query().ne('unit.id', 'pier').le('area', 9), [2]],
  ['a unit and those below it', new Query().descs('unit.id', 'quay'), [1, 3]],
  ['a unit without those above it', new Query().descs('unit', ['pier', 'yard']), [1]],
  ['amounts, also by numbers that are texts', new Query().gt('price', '60'), [2]],
  ['parts of texts', new Query().contains('name', 'TOWER'), [3]],
  ['words anywhere', new Query().q('water café'), [2]],
  ['a page in an order', new Query().sort('area', SortDirections.Descending).limit(2, 1), [1, 2]],
])('selects %s', (_, query, expected) =>
  expect(selectCompounds(sites, query).map(({ id }) => id)).toEqual(expected),
);
