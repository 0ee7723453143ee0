export interface Image {
  url?: string;
  /** In pixels of the source. */
  crop?: { x: number; y: number; width: number; height: number };
}
