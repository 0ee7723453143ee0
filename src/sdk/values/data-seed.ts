import { isDictionary, isNumber, isString, isStringNotEmpty } from '../guards';

/** The reference to one record of a data source, with the outputs that the source maps. */
export interface DataSeed {
  _id: string | number;
  _display: string;
  [output: string]: unknown;
}

export function isDataSeed(value: unknown): value is DataSeed {
  return (
    isDictionary(value) &&
    (isStringNotEmpty(value['_id']) || isNumber(value['_id'])) &&
    isString(value['_display'])
  );
}

export function isChoice(value: unknown): value is string | DataSeed {
  return isStringNotEmpty(value) || isDataSeed(value);
}
