import { DataSeed } from '@sdk';

/** Extends the seed itself, so that it can serve as an option. */
export function seedToOption(seed: DataSeed): DataSeed & { identifier: DataSeed['_id']; name: string } {
  return Object.assign(seed, { identifier: seed._id, name: seed._display });
}

/** Compares character codes: capitals come first. */
export function compareByDisplay(a: DataSeed, b: DataSeed): number {
  return a._display > b._display ? 1 : -1;
}
