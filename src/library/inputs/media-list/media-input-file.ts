import { FileData } from '@sdk';

/** A file of the list, stored or on its way. */
export interface MediaInputFile {
  readonly file: FileData;
  /** From 0 to 1. */
  readonly progress: number;
  readonly completed: boolean;
  /** Ends the upload; files that came with the value have none. */
  readonly controller?: AbortController;
  /** The address of a small picture of the file. */
  readonly thumbnail?: string;
}

/** The files of a value, and those chosen here. The value says which of the uploaded ones are still there. */
export function toRows(value: readonly FileData[], uploads: readonly MediaInputFile[]): MediaInputFile[] {
  const uploaded = new Set(uploads.map(({ file }) => file.id));
  const held = new Set(value.map(({ id }) => id));
  return [
    ...value
      .filter(({ id }) => !id || !uploaded.has(id))
      .map((file) => ({ file, progress: 1, completed: true })),
    ...uploads.filter(({ completed, file }) => !completed || held.has(file.id)),
  ];
}
