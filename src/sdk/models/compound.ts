/** A published view, page or collection item: values keyed by field identifier. */
export interface Compound {
  id: string | number;
  [field: string]: unknown;
}
