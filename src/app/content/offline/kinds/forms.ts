/*
 * Installs the forms together with their earlier versions, and answers with the list, a current
 * form or one version of it. The forms come from the list that the source shares with the buckets;
 * versions are taken from the former database where that is still complete.
 */
import { Definition } from '@sdk';
import { ContentDbStore } from '../content-stores';
import type { ContentSource } from '../content-source';
import { unlessRefused } from '../unless-refused';
import { ContentKind, Entry, byIdentifier } from './content-kind';

const { Forms, FormVersions } = ContentDbStore;

interface Form {
  definition: Definition;
  versions: Definition[];
}

export const formsKind: ContentKind<Form[]> = {
  fetch: async (source) =>
    source.each(await source.forms, async (definition) => ({
      definition,
      versions: source.isPreview ? [] : await fetchVersions(source, definition),
    })),
  store: (forms) => ({
    [Forms]: forms.map(({ definition }) => byIdentifier(definition)),
    [FormVersions]: forms.flatMap(({ versions }) =>
      versions.map((form): Entry => [`${form.identifier}.${form.version}`, form]),
    ),
  }),
  files: () => [],
  // The middle segment of the address is skipped: only the first and the third decide.
  read: (device, [id, , version], query) => {
    if (!id) return device.list(Forms, query);
    return version ? device.get(FormVersions, `${id}.${version}`) : device.get(Forms, id);
  },
};

/** They stay as they are: the device holds those of a form that was not published anew. */
async function fetchVersions(
  { content, former }: ContentSource,
  { identifier, version }: Definition,
): Promise<Definition[]> {
  // The range holds every key that begins with the identifier and a dot. For rooms that includes
  // rooms.a.3, a version of the form rooms.a, so the identifier is compared again below.
  const keys = IDBKeyRange.bound(`${identifier}.`, `${identifier}.\uffff`);
  const kept: Definition[] = (await former?.getAll(FormVersions, keys).catch(() => undefined)) ?? [];
  const own = kept.filter((form) => form.identifier === identifier);
  // Holding the current version means that nothing was published since; otherwise all versions are
  // fetched again.
  if (version && own.some((form) => form.version === version)) return own;
  return (await unlessRefused(content.getFormVersions(identifier))) ?? [];
}
