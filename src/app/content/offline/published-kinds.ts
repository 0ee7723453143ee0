import { APIPath, PublishedKind } from '@sdk';
import { bucketsKind } from './kinds/buckets';
import { collectionsKind } from './kinds/collections';
import { ContentKind } from './kinds/content-kind';
import { formsKind } from './kinds/forms';
import { identifiersKind } from './kinds/identifiers';
import { pagesKind } from './kinds/pages';
import { structureKind } from './kinds/structure';
import { tablesKind } from './kinds/tables';
import { viewsKind } from './kinds/views';

/** Each kind of published content: how it is fetched for the device, how it lies there, and how it is read. */
export const publishedKinds = {
  [APIPath.Structure]: structureKind,
  [APIPath.Identifiers]: identifiersKind,
  [APIPath.Pages]: pagesKind,
  [APIPath.Views]: viewsKind,
  [APIPath.Collections]: collectionsKind,
  [APIPath.Forms]: formsKind,
  [APIPath.Buckets]: bucketsKind,
  [APIPath.Tables]: tablesKind,
} satisfies Record<PublishedKind, ContentKind<unknown>>;

export const listKinds = () => Object.entries(publishedKinds) as [PublishedKind, ContentKind<unknown>][];
