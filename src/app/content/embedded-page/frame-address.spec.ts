/*
 * Checks which address a frame gets from a published address and its arguments, and which
 * addresses give none. The context holds nothing but an access token, so that is the one name an
 * expression can find there.
 */
import { TestBed } from '@angular/core/testing';
import { ExpressionParser } from '@library/expressions/expression-parser';
import { StructureArgument } from '@sdk';
import { getFrameAddress } from './frame-address';

const plain = { key: 'a', value: '1 & 2' };
const token = { key: 't', value: '$accessToken', isExpression: true };
/**
 * The context has no such name. The argument is left out, and the address stays without a question
 * mark.
 */
const broken = { key: 'b', value: '$nobody.name', isExpression: true };

function read(url?: string, ...args: StructureArgument[]): string | undefined {
  vi.spyOn(console, 'warn').mockReturnValue();
  return getFrameAddress({ url, args }, TestBed.inject(ExpressionParser), { accessToken: 'x1' });
}

// Of two arguments with the key "a" the last one counts. A port after a host without a scheme is
// not taken for a scheme.
it.each<[string, StructureArgument[], string]>([
  ['https://tides.example', [plain, token], 'https://tides.example?a=1+%26+2&t=x1'],
  ['https://tides.example/?q=1#today', [token], 'https://tides.example/?q=1&t=x1#today'],
  ['tides.example:8080/quay', [broken], 'http://tides.example:8080/quay'],
  ['https://tides.example', [plain, { key: 'a', value: 'last' }], 'https://tides.example?a=last'],
])('%s with %o is embedded from %s', (url, args, expected) => {
  expect(read(url, ...args)).toBe(expected);
});

// The space before "javascript:" does not hide the scheme, since the address is trimmed first.
it.each([undefined, '', ' javascript:alert(1)', 'data:text/html,Hi', 'ftp://tides.example'])(
  '%s is no page',
  (url) => expect(read(url, plain)).toBeUndefined(),
);
