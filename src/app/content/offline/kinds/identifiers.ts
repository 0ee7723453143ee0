/*
 * Keeps the whole map as a single record; if the platform refuses it, toEntries drops the
 * undefined value and no record is written.
 */
import { ContentDbStore, onlyKey } from '../content-stores';
import { unlessRefused } from '../unless-refused';
import { ContentKind } from './content-kind';

export const identifiersKind: ContentKind<Record<string, { type: string }> | undefined> = {
  fetch: ({ content }) => unlessRefused(content.getIdentifiers()),
  store: (identifiers) => ({ [ContentDbStore.Identifiers]: [[onlyKey, identifiers]] }),
  files: () => [],
  read: (device) => device.get(ContentDbStore.Identifiers, onlyKey),
};
