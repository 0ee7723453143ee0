export interface Measurement {
  /** Milliseconds until the first screen is drawn. */
  open: number;
  /** Until all is there. */
  whole: number;
  /** Milliseconds of script for one key. */
  key: number;
}

export const median = (numbers: number[]) =>
  numbers.toSorted((a, b) => a - b)[Math.floor(numbers.length / 2)];
