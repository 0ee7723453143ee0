/*
 * Installs all pages under their identifier, or their id where they have none, and finds them
 * again by either. Reading a single page also makes its files available, which the list does not.
 */
import { Compound, Field } from '@sdk';
import { pageIdIndex } from '../content-database';
import { filesIn, valueOnField } from '../content-files';
import { ContentDbStore } from '../content-stores';
import { ContentKind, DeviceContent, Id, toNumber } from './content-kind';

const { Pages } = ContentDbStore;

export const pagesKind: ContentKind<Compound[]> = {
  fetch: (source) => source.list((query) => source.content.queryPages(query)),
  store: (pages) => ({ [Pages]: pages.map((page) => [String(page['identifier'] ?? page.id), page]) }),
  files: (pages) => pages.flatMap((page) => usesIn(page).map(({ file }) => file)),
  read: (device, [id], query) => (id ? readPage(device, id) : device.list(Pages, query)),
};

const usesIn = (page: Compound) => [...filesIn((page['fields'] as Field[] | undefined) ?? [], valueOnField)];

async function readPage(device: DeviceContent, id: Id): Promise<Compound | undefined> {
  // For '12' the key comes first, then the index of ids with the text, then with the number 12, as
  // an index tells the two apart.
  const page =
    (await device.get<Compound>(Pages, id)) ??
    (await device.get<Compound>(Pages, id, pageIdIndex)) ??
    (await device.get<Compound>(Pages, toNumber(id), pageIdIndex));
  if (page) await device.showFiles(usesIn(page));
  return page;
}
