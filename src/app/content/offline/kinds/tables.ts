/*
 * Keeps the tables of a project on the device by identifier, and asks for no files on their
 * account.
 */
import { Table } from '@sdk';
import { ContentDbStore } from '../content-stores';
import { ContentKind, byIdentifier } from './content-kind';

const { Tables } = ContentDbStore;

export const tablesKind: ContentKind<Table[]> = {
  fetch: (source) => source.list((query) => source.content.queryTables(query)),
  store: (tables) => ({ [Tables]: tables.map(byIdentifier) }),
  files: () => [],
  // The query counts only without an id.
  read: (device, [id], query) => (id ? device.get(Tables, id) : device.list(Tables, query)),
};
