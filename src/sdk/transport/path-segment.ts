import { percentEncode } from '../api/percent-encode';
import { ErrorType } from '../errors/error-type';
import { KnError } from '../errors/kn-error';

/** Writes an identifier as one segment of an address. */
export function pathSegment(segment: string | number): string {
  const text = String(segment);
  // Address parsers remove these two and so change the path, also that of a PUT or DELETE.
  if (text === '.' || text === '..') {
    throw new KnError(`Client.buildUrl: "${text}" is no path segment`, ErrorType.Validation);
  }
  return percentEncode(text);
}
