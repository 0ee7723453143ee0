/*
 * Derives the buckets from the forms, keeps each with its schema under its name, and answers a
 * request by that name.
 */
import { BucketSchema } from '@sdk';
import { ContentDbStore } from '../content-stores';
import { unlessRefused } from '../unless-refused';
import { ContentKind } from './content-kind';

interface Bucket {
  bucket: string;
  schema?: BucketSchema;
}

/** Nothing lists them: they are those of the forms. */
export const bucketsKind: ContentKind<Bucket[]> = {
  fetch: async (source) => {
    // Forms that share a bucket lead to one request, as the Set drops repeated names.
    const names = (await source.forms).map(({ bucket, identifier }) => bucket ?? identifier);
    return source.each([...new Set(names)], async (bucket) => ({
      bucket,
      schema: await unlessRefused(source.content.getBucket(bucket)),
    }));
  },
  // A refused schema is undefined, and toEntries drops such entries.
  store: (buckets) => ({ [ContentDbStore.Buckets]: buckets.map(({ bucket, schema }) => [bucket, schema]) }),
  files: () => [],
  read: async (device, [id]) => id && device.get(ContentDbStore.Buckets, id),
};
