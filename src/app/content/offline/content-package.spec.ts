/*
 * Feeds extractAssets a small package whose files sit in page fields, in texts, in a view, in
 * items nested under a repeat, in a form's help and in the structure. The keys of the resulting
 * map show which of them count as one file and which stay apart.
 */
import { Definition, FieldType, StructureNodeType } from '@sdk';
import { OfflineContentPackage, extractAssets } from './content-package';

it('finds every picture and file of the content, each once', () => {
  const { FileList, ImageList, MultiText, Repeat } = FieldType;
  const url = 'https://assets.test/file';
  const crop = { x: 1, y: 2, width: 3, height: 4 };
  const images = { type: ImageList, identifier: 'images' };
  const definition = {
    identifier: 'rooms',
    fields: [{ type: Repeat, identifier: 'parts', fields: [images] }],
  };
  const content: Partial<OfflineContentPackage> = {
    pages: [
      {
        id: 1,
        fields: [
          {
            type: ImageList,
            value: [
              { id: 'a', url },
              { id: 'a', url, crop },
            ],
          },
          { type: FileList, value: [{ id: 'b', url }] },
          {
            type: MultiText,
            value: 'See !img[Plan](c width=50%) and !img(https://x.test/d.png width=9) !img(a width=9)',
          },
        ],
      },
    ],
    views: [
      {
        compound: { id: 'v', images: [{ id: 'e', url }] },
        definition: { identifier: 'v', fields: [images] },
      },
    ],
    collections: [{ definition, compounds: [{ id: 1, parts: [{ images: [{ id: 'f', url }] }, {}] }] }],
    forms: [
      { definition: { identifier: 'i', fields: [{ help: '!img(g width=9)' }] } as Definition, versions: [] },
    ],
    structure: {
      nodeId: '0',
      type: StructureNodeType.Empty,
      children: [{ nodeId: '1', type: StructureNodeType.PdfViewer, id: 'h' }],
    },
  };
  const assets = extractAssets(content as OfflineContentPackage);
  // The crop of a has a key made of its x, y, width and height. The picture d is missing, as its
  // text gives an address in the place of an id.
  expect([...assets.keys()].sort()).toEqual(['a', 'a_(1,2,3,4)', 'b', 'c', 'e', 'f', 'g', 'h']);
  // The text names a by its id alone; the entry that knows the address has to win over it.
  expect(assets.get('a')).toMatchObject({ url });
});
