/*
 * Describes a file by its name and optional id, and checks unknown values for that.
 */
import { isDictionary, isOptionalType, isString } from '../guards';

export interface FileData {
  name: string;
  /** Identifies the stored file. */
  id?: string;
}

export function isFileData(value: unknown): value is FileData {
  return isDictionary(value) && isString(value['name']) && isOptionalType(value['id'], isString);
}
