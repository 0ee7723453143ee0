import { Definition, Field, FieldType, FormData, isDictionary, isString } from '@sdk';
import { listOf } from '@library/foundation/records/list-of';

/** The records that hold a field's answers: the submission itself, or the items of the repeat around the field. */
type Records = readonly Record<string, unknown>[];

const picture = /\.(apng|bmp|gif|ico|cur|jpe?g|jfif|pjpeg|pjp|png|svg|tiff?|webp)$/i;

/** The pictures among a record's files, in the order of the form. */
export function findPictures({ fields }: Definition, record: FormData): string[] {
  return collect(fields, [record]);
}

function collect(fields: readonly Field[] = [], records: Records): string[] {
  return fields.flatMap((field) => {
    const below = collect(field.fields, recordsBelow(field, records));
    if (field.type !== FieldType.ImageList && field.type !== FieldType.FileList) return below;
    const files = records.flatMap((record) => listOf(record[field.identifier ?? ''])).filter(isDictionary);
    const ids = files.filter(({ name }) => isString(name) && picture.test(name)).map(({ id }) => id);
    return [...below, ...ids.filter(isString)];
  });
}

function recordsBelow({ identifier = '', type }: Field, records: Records): Records {
  return type === FieldType.Repeat
    ? records.flatMap((record) => listOf(record[identifier])).filter(isDictionary)
    : records;
}
