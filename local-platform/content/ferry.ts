import { harbour } from './harbour/project.ts';
import type { Project } from './shapes.ts';

/** The content of the harbour, to be kept on the device. */
export const ferry: Project = {
  ...harbour,
  id: 'ferry',
  info: { ...harbour.info, name: 'Ferry Terminal', offline: true },
  documents: [],
  files: [],
};
