/*
 * Installs the collections a user may list, and answers requests for the definitions, one
 * definition, the items or a single item. Definitions and items go to separate stores; reading
 * brings both together again, because the fields of the definition tell where an item holds its
 * files.
 */
import { APIPath, Compound, Definition, Query, isNotNull } from '@sdk';
import { filesIn, ofRecord } from '../content-files';
import { isNamed } from '../content-source';
import { ContentDbStore } from '../content-stores';
import { unlessRefused } from '../unless-refused';
import { selectCompounds } from '../select-compounds';
import { ContentKind, DeviceContent, Entry, Id, byIdentifier, toNumber } from './content-kind';

const { Collections, Items } = ContentDbStore;

interface Collection {
  definition: Definition;
  compounds: Compound[];
}

export const collectionsKind: ContentKind<Collection[]> = {
  fetch: async (source) => {
    const { content } = source;
    const definitions = ((await unlessRefused(content.getCollections())) ?? []).filter(isNamed);
    const collections = await source.each(definitions, async (definition) => {
      const read = (query: Query) => content.queryCollection(definition.identifier, query);
      // Not through list, which reports the first half of the progress while each is already in
      // the second.
      const compounds = await source.readAll(read, 10_000);
      // One whose items the user may not list would pass for an empty one.
      return compounds && { definition, compounds };
    });
    return collections.filter(isNotNull);
  },
  // A collection rooms with the items 7 and 3 gives ['rooms'] with [7, 3], then ['rooms', 7] and
  // ['rooms', 3] with the items themselves.
  store: (collections) => ({
    [Collections]: collections.map(({ definition }) => byIdentifier(definition)),
    [Items]: collections.flatMap(({ definition: { identifier }, compounds }): Entry[] => [
      [[identifier], compounds.map(({ id }) => id)],
      ...compounds.map((item): Entry => [[identifier, item.id], item]),
    ]),
  }),
  files: (collections) => collections.flatMap((collection) => usesIn(collection).map(({ file }) => file)),
  read: async (device, [id, part], query) => {
    if (!id) return device.list(Collections, query);
    const definition = await device.get<Definition>(Collections, id);
    if (part === APIPath.CollectionsDefinition || !definition) return definition;
    const compounds = await (part ? readItem(device, id, part) : listItems(device, id, query));
    await device.showFiles(usesIn({ definition, compounds }));
    return part ? compounds[0] : compounds;
  },
};

const usesIn = ({ definition, compounds }: Collection) =>
  compounds.flatMap((item) => [...filesIn(definition.fields ?? [], ofRecord(item))]);

/**
 * IndexedDB tells the key 7 from '7', and an address only has the text: that is tried first, then
 * the number.
 */
async function readItem(device: DeviceContent, collection: Id, id: Id): Promise<Compound[]> {
  const read = (key: Id) => device.get<Compound>(Items, [collection, key]);
  const item = (await read(id)) ?? (await read(toNumber(id)));
  return item ? [item] : [];
}

async function listItems(device: DeviceContent, collection: Id, query?: Query): Promise<Compound[]> {
  // Arrays sort after numbers and texts, so [collection, []] lies above every id. The open lower
  // bound leaves out the record with the order.
  const items = await device.list(Items, undefined, IDBKeyRange.bound([collection], [collection, []], true));
  // Absent where the content lies in its former shape.
  const order = (await device.get<Id[]>(Items, [collection])) ?? [];
  const places = new Map(order.map((id, place) => [id, place]));
  // With the order [7, 3], item 7 gets place 0 and comes first. Without an order all places are 0,
  // and the stable sort leaves the items as they were read.
  items.sort((a, b) => (places.get(a.id) ?? 0) - (places.get(b.id) ?? 0));
  return selectCompounds(items, query);
}
