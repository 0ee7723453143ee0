/*
 * Checks how a stored record becomes a line of the register: the place it names, and whether the
 * stay ended on a later day.
 */
import { toSignInEntry } from './sign-in-entry';

const tower = { _id: '3', _display: 'West tower' };
const pier = {
  id: 'pier-a',
  label: 'Pier A',
  path: [
    { id: 'quay', label: 'North Quay' },
    { id: 'pier-a', label: 'Pier A' },
  ],
};

it.each([
  [{ hierarchy: pier, location: tower }, 'North Quay / Pier A - West tower'],
  [{ hierarchy: pier, location: { _id: '3', _display: '' } }, 'North Quay / Pier A'],
  [{ hierarchy: null, location: tower }, 'West tower'],
  [{}, ''],
])('%o is at "%s"', (record, title) => {
  expect(toSignInEntry(record).title).toBe(title);
});

// Calendar days count, not hours: twenty minutes across midnight are multiday, 23:59 hours within
// one day are not. The two numbers lie 86400 apart, yet only non-empty strings are taken as times.
it.each([
  ['2026-12-31T23:50:00', '2027-01-01T00:10:00', true],
  ['2026-12-31T00:00:00', '2026-12-31T23:59:00', false],
  ['2026-12-31T23:50:00', undefined, false],
  ['2026-12-31T23:50:00', null, false],
  [1767225000, 1767311400, false],
])('from %s to %s: over midnight %s', (signIn, signOut, multiday) => {
  expect(toSignInEntry({ signIn, signOut }).multiday).toBe(multiday);
});
