/**
 * Pairs the identifier of an asset with its address, both as text.
 */
export interface Asset {
  id: string;
  url: string;
}
