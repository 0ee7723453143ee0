/*
 * Holds the tenant's hierarchy as one nested tree of plain data, from the root through areas and
 * piers or buildings down to single berths; users refer to its nodes by `id`, such as `pier-a`.
 */
import type { Unit } from './shapes.ts';

export const units: Unit = {
  id: 'harbour-works',
  label: 'Harbour Works',
  childrenLabel: 'Area',
  children: [
    {
      id: 'quay',
      label: 'North Quay',
      childrenLabel: 'Pier',
      children: [
        {
          id: 'pier-a',
          label: 'Pier A',
          childrenLabel: 'Berth',
          children: [
            { id: 'berth-1', label: 'Berth 1' },
            { id: 'berth-2', label: 'Berth 2' },
          ],
        },
        { id: 'pier-b', label: 'Pier B' },
      ],
    },
    {
      id: 'yard',
      label: 'Yard',
      childrenLabel: 'Building',
      children: [
        { id: 'workshop', label: 'Workshop' },
        { id: 'offices', label: 'Offices' },
      ],
    },
  ],
};
