import { percentEncode } from '../api/percent-encode';
import { isBoolean, isNumber } from '../guards';

/** A value in the words of the query text, which names the kind of all that is no text. */
export function encodeValue(value: unknown): string {
  if (Array.isArray(value)) return `(${value.map(encodeValue).join(',')})`;
  if (isNumber(value) && Number.isFinite(value)) return `number:${value}`;
  if (isBoolean(value)) return `bool:${value}`;
  const text = percentEncode(String(value));
  // Brackets stay as they are, but one without its partner would end a condition around it too early.
  return hasUnpairedBracket(text) ? text.replace(/[()]/g, toPercent) : text;
}

/** Identifiers stand as they are, but may add no terms: the one of a sort comes from the address. */
export function encodeIdentifier(value: unknown): string {
  return String(value).replace(/[&#(),]/g, toPercent);
}

function hasUnpairedBracket(text: string): boolean {
  let open = 0;
  for (const character of text) {
    if (character === '(') open++;
    if (character === ')' && --open < 0) return true;
  }
  return open > 0;
}

function toPercent(character: string): string {
  return `%${character.charCodeAt(0).toString(16).toUpperCase()}`;
}
