export interface Measurement {
  /** Milliseconds until the form is drawn. */
  open: number;
  /** Milliseconds of script for one key. */
  key: number;
}

export const median = (numbers: number[]) =>
  numbers.toSorted((a, b) => a - b)[Math.floor(numbers.length / 2)];
