/*
 * Pins the encoding of separators, unreserved marks, characters beyond ASCII and half a surrogate
 * pair.
 */
import { percentEncode } from './percent-encode';

it.each([
  ['a b/c', 'a%20b%2Fc'],
  ["-_.!~*'()", "-_.!~*'()"],
  ['Öl 🛢', '%C3%96l%20%F0%9F%9B%A2'],
  ['cut \ud83d', 'cut%20%EF%BF%BD'],
])('writes %j as %s', (text, encoded) => expect(percentEncode(text)).toBe(encoded));
