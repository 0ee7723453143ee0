import { findAssets } from '@library/kit/markdown/find-assets';
import { Field, FieldType, isDictionary } from '@sdk';
import { ContentAsset } from './content-stores';

const fileTypes: FieldType[] = [FieldType.ImageList, FieldType.FileList];

/** A field of a page holds its own value. */
export const valueOnField = (field: Field) => (field as { value?: unknown }).value;

export interface FileUse {
  file: ContentAsset;
  isImage: boolean;
}

/** The pictures and files of published content, also those within repeats and sections. */
export function* filesIn(fields: readonly Field[], valueOf: (field: Field) => unknown): Generator<FileUse> {
  for (const field of fields) {
    const value = valueOf(field);
    const parts = [value].flat().filter(isDictionary);
    if (fileTypes.includes(field.type)) {
      const isImage = field.type === FieldType.ImageList;
      for (const file of parts as unknown as ContentAsset[]) yield { file, isImage };
    } else if (field.fields) {
      for (const part of parts) yield* filesIn(field.fields, ofRecord(part));
      if (value === undefined) yield* filesIn(field.fields, valueOf);
    }
  }
}

export const ofRecord =
  (record: Record<string, unknown>) =>
  ({ identifier }: Field) =>
    identifier && record[identifier];

/** The pictures that texts show, wherever in the content the texts stand. */
export function* picturesInTexts(content: unknown): Generator<ContentAsset> {
  if (typeof content === 'string') {
    for (const { src } of findAssets(content, '!img')) if (src && !src.includes('http')) yield { id: src };
  } else if (content && typeof content === 'object') {
    for (const part of Object.values(content)) yield* picturesInTexts(part);
  }
}
