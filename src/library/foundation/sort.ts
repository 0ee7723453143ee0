import { SortDirections } from '@sdk';

/** The order of a list by one property; as text the property, after "-" when descending. */
export class Sort {
  constructor(
    readonly name: string,
    readonly direction?: SortDirections,
  ) {}

  static fromString(text?: string | null): Sort | null {
    const trimmed = text?.trim();
    if (!trimmed || trimmed === '-') return null;
    return trimmed.startsWith('-')
      ? new Sort(trimmed.slice(1), SortDirections.Descending)
      : new Sort(trimmed, SortDirections.Ascending);
  }

  static same(a?: Sort | null, b?: Sort | null): boolean {
    return a?.toString() === b?.toString();
  }

  toString(): string {
    return this.direction === SortDirections.Ascending ? this.name : `-${this.name}`;
  }
}
