import { percentEncode } from '../api/percent-encode';
import { isBoolean, isNumber } from '../guards';

/** A value in the words of the query text, which names the kind of all that is no text. */
export function encodeValue(value: unknown): string {
  if (Array.isArray(value)) return `(${value.map(encodeValue).join(',')})`;
  if (isNumber(value) && Number.isFinite(value)) return `number:${value}`;
  if (isBoolean(value)) return `bool:${value}`;
  return percentEncode(String(value));
}

/** Identifiers stand as they are, but may add no terms: the one of a sort comes from the address. */
export function encodeIdentifier(value: unknown): string {
  return String(value).replace(/[&#(),]/g, toPercent);
}

function toPercent(character: string): string {
  return `%${character.charCodeAt(0).toString(16).toUpperCase()}`;
}
