/*
 * Keeps the views of a project in two stores under the same id, the records in one and their
 * definitions in the other. The fields of a definition tell which files its record uses, both when
 * files are collected for the device and when a view is read.
 */
import { Compound, Definition } from '@sdk';
import { filesIn, ofRecord } from '../content-files';
import { ContentDbStore } from '../content-stores';
import { unlessRefused } from '../unless-refused';
import { ContentKind, DeviceContent, Entry, Id } from './content-kind';

const { Views, ViewDefinitions } = ContentDbStore;

interface View {
  compound: Compound;
  definition?: Definition;
}

export const viewsKind: ContentKind<View[]> = {
  fetch: async (source) => {
    const { content } = source;
    const views = await source.list((query) => content.queryViews(query));
    return source.each(views, async (compound) => ({
      compound,
      definition: await unlessRefused(content.getViewDefinition(String(compound.id))),
    }));
  },
  store: (views) => ({
    [Views]: views.map(({ compound }): Entry => [String(compound.id), compound]),
    [ViewDefinitions]: views.map(({ compound, definition }): Entry => [String(compound.id), definition]),
  }),
  files: (views) => views.flatMap((view) => usesIn(view).map(({ file }) => file)),
  read: (device, [id, part], query) => {
    if (!id) return device.list(Views, query);
    // The address ['7'] gives the record with its files; any second part gives the definition
    // alone.
    return part ? device.get(ViewDefinitions, id) : readView(device, id);
  },
};

const usesIn = ({ compound, definition }: View) => [...filesIn(definition?.fields ?? [], ofRecord(compound))];

async function readView(device: DeviceContent, id: Id): Promise<Compound | undefined> {
  const compound = await device.get<Compound>(Views, id);
  const definition = await device.get<Definition>(ViewDefinitions, id);
  // Awaited, so that the files are dealt with before the record is handed out.
  if (compound) await device.showFiles(usesIn({ compound, definition }));
  return compound;
}
