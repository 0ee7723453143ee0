/*
 * Keeps the menu tree of a project whole under a single key, and finds the files it opens by
 * walking it.
 */
import { StructureNode } from '@sdk';
import { getNodeContent } from '../../navigation/node-kinds';
import { ContentAsset, ContentDbStore, onlyKey } from '../content-stores';
import { unlessRefused } from '../unless-refused';
import { ContentKind } from './content-kind';

export const structureKind: ContentKind<StructureNode | undefined> = {
  fetch: ({ content }) => unlessRefused(content.getStructure()),
  store: (structure) => ({ [ContentDbStore.Structure]: [[onlyKey, structure]] }),
  files: filesBelow,
  read: (device) => device.get(ContentDbStore.Structure, onlyKey),
};

/** What the menu opens. */
function filesBelow(node?: StructureNode): ContentAsset[] {
  if (!node) return [];
  const below = (node.children ?? []).flatMap(filesBelow);
  const id = getNodeContent(node)?.file;
  // Children come first: a node with file 5 above one with file 3 gives 3, then 5.
  return id ? [...below, { id }] : below;
}
