import { isDictionary, isOptionalType, isString } from '../guards';

/** One option of a choice. */
export interface Option {
  name: string;
  identifier: string;
}

export interface FieldOption extends Option {
  /** Rich content shown with the option. */
  content?: string;
}

export function isOption(value: unknown): value is Option {
  return isDictionary(value) && isString(value['name']) && isString(value['identifier']);
}

export function isFieldOption(value: unknown): value is FieldOption {
  return isDictionary(value) && isOption(value) && isOptionalType(value['content'], isString);
}
