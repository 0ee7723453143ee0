import { Definition } from '@sdk';
import { ContentDbStore } from '../content-stores';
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
      versions: source.isPreview
        ? []
        : ((await unlessRefused(source.content.getFormVersions(definition.identifier))) ?? []),
    })),
  store: (forms) => ({
    [Forms]: forms.map(({ definition }) => byIdentifier(definition)),
    [FormVersions]: forms.flatMap(({ versions }) =>
      versions.map((form): Entry => [`${form.identifier}.${form.version}`, form]),
    ),
  }),
  files: () => [],
  read: (device, [id, , version], query) => {
    if (!id) return device.list(Forms, query);
    return version ? device.get(FormVersions, `${id}.${version}`) : device.get(Forms, id);
  },
};
