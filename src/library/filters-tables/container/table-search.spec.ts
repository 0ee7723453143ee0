/*
 * Checks how TableSearch settles on an order and keeps applied inputs and draft filters apart. A
 * stubbed provider feeds a real TableSortStorage, so each order passes through its check for
 * columns that still exist; toText decides which lists count as the same.
 */
import { Sort } from '@library/foundation/sort';
import type { TableInputs } from '../table/table-inputs';
import { TablePreferences } from '../table/table-preferences';
import { TableSearch } from './table-search';
import { TableSortStorage } from './table-sort-storage';

const ann = { _id: 'ann', _display: 'Ann Lee' };
/**
 * Same _id as ann, so toText gives equal text for both; only the display differs.
 */
const someone = { _id: 'ann', _display: 'ann' };

/** An address knows people by their ids. */
const toText = ({ q, sort, filters }: TableInputs) =>
  [q, sort, (filters?.['owner'] as typeof ann | undefined)?._id].join();

function start(asked?: TableInputs, stored: TablePreferences | null = null) {
  const provider = { loadTablePreferences: () => stored, saveTablePreferences: vi.fn() };
  const columns = [{ name: 'name', label: 'Name', sortable: true }];
  // No column is named date: that order is possible only because it is the default.
  const sorting = new TableSortStorage(provider, 'cranes', Sort.fromString('-date'), columns);
  return new TableSearch(sorting, toText, asked);
}

it.each<[string, string, TableInputs | undefined, TablePreferences?]>([
  ['-date', 'nobody chose another', undefined],
  ['name', 'the user chose it', undefined, { sort: Sort.fromString('name')! }],
  ['-date', 'the column that was stored is gone', undefined, { sort: Sort.fromString('gone')! }],
  [
    '-name',
    'the address asks for it',
    { sort: Sort.fromString('-name') },
    { sort: Sort.fromString('name')! },
  ],
  [
    'name',
    'the address asks for what is gone',
    { sort: Sort.fromString('x') },
    { sort: Sort.fromString('name')! },
  ],
])('begins with the order %s, since %s', (order, _, asked, stored) => {
  expect(`${start(asked, stored).applied().sort}`).toBe(order);
});

// After naming, change() refills the draft from the applied filters, so the last check shows that
// those were named too.
it('follows an address to another list, and names what it is filtered by when the names come', () => {
  const search = start({ filters: { owner: someone } });
  expect(search.follow({ q: 'yard', filters: { owner: someone } })).toBe(true);
  search.name({ owner: ann });
  expect(search.draft()).toEqual({ owner: ann });
  search.change({ q: 'quay' });
  expect(search.draft()).toEqual({ owner: ann });
});

// The draft is a copy: emptying its owner changes its text but not that of the applied filters, so
// only these take the name.
it('leaves filters alone that somebody is changing', () => {
  const search = start({ filters: { owner: someone } });
  search.draft()['owner'] = undefined;
  search.name({ owner: ann });
  expect([search.draft()['owner'], search.applied().filters]).toEqual([undefined, { owner: ann }]);
});
