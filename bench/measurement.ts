export interface Measurement {
  /** Milliseconds until the form is drawn. */
  open: number;
  /** Milliseconds of script for one key. */
  key: number;
}
