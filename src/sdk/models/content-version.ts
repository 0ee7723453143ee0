export interface ContentVersion {
  name: string;
  version: number;
  /** Counts the publications of a preview; absent, or 0, on a release. */
  preview?: number;
}
