import { findModule } from './table-modules';

/** Cranes twice, of which the first are for supervisors. */
const identifiers = ['cranes', 'boats', 'cranes'];
const open = (isSupervisor: boolean) => ({
  identifiers,
  getModule: (position: number) =>
    position || isSupervisor ? { identifier: `${identifiers[position]} ${position}` } : undefined,
});

it.each([
  ['boats', 1, false, 'boats 1'],
  // Of an address that somebody else has shared.
  ['cranes', 0, false, undefined],
  ['cranes', 0, true, 'cranes 0'],
  ['cranes', undefined, false, 'cranes 2'],
  ['trucks', 0, true, undefined],
])('finds of %s at %s, for a supervisor: %s, %s', (identifier, position, isSupervisor, expected) => {
  expect(findModule(open(isSupervisor), identifier, position)?.identifier).toBe(expected);
});
