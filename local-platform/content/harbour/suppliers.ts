import type { ExternalDataSource } from '../shapes.ts';

/** Stands for a system outside the platform. */
export const suppliers: ExternalDataSource = {
  identifier: 'suppliers',
  requiredParameters: ['region'],
  records: [
    { id: 's1', name: 'Ropes & Sons', town: 'Aberdeen', region: 'north' },
    { id: 's2', name: 'Fjord Timber', town: 'Bergen', region: 'north' },
    { id: 's3', name: 'Anchor Supplies', town: 'Brighton', region: 'south' },
    { id: 's4', name: 'Paint and Tar', town: 'Porto', region: 'south' },
  ],
};
