import { Field } from './field';

/** What the records of a bucket can hold, over all forms that write into it. */
export interface BucketSchema {
  bucket: string;
  fields: Field[];
  searchableMetaFields?: string[];
  transitions?: { source: string; target: string; result?: string }[];
  /** The records follow the latest version of their form. */
  hasRollingVersion?: boolean;
}
