/*
 * Checks the rewriting of old addresses from the outside, by their text: those that have a new
 * form, those that come back unchanged and the one that is refused.
 */
import { LegacyRouteAdapter } from './legacy-route-adapter';

describe('LegacyRouteAdapter', () => {
  it.each([
    ['~form;bucket=b;id=7', '/form-data/b/7'],
    ['~form;bucket=b;definitionIdentifier=f', '/f'],
    ['~page;id= 12', '/~page/12'],
    ['~sign-in;a=1/new;b=2', '/~sign-in/new;b=2'],
    ['~sign-in;a=1', '/~sign-in;a=1'],
    ['claims/~detail;id=9', '/claims/9;mode=detail'],
    ['claims/~detail;id=9/~edit', '/claims/9'],
    ['claims/~new;definitionIdentifier=claim', '/claims/claim'],
    ['claims/~new', '/claims/new-company'],
    ['n/5/forms/~detail;id=3/~edit', '/n/5/forms/3'],
    ['n/5/forms/~new;definitionIdentifier=f', '/n/5/forms/f'],
  ])('turns %s into %s', (url, expected) => {
    expect(LegacyRouteAdapter.transform(url)).toEqual({ url: expected, transformed: true });
  });

  // An address with both an id and a definitionIdentifier is ambiguous, and id=1=2 is no pair, so
  // neither is rewritten. The result is the very text that came in, without a slash added in
  // front.
  it.each([
    '',
    '/claims',
    '/claims/9',
    '/claims/~detail;id=9/more',
    '~form;bucket=b;id=7;definitionIdentifier=f',
    '~page;id=1=2',
    'n/5/forms/~detail;id=3',
    'n/5/dashboard/~new;definitionIdentifier=f',
  ])('leaves "%s" alone', (url) => {
    expect(LegacyRouteAdapter.transform(url)).toEqual({ url, transformed: false });
  });

  // Empty parts are dropped, but a part made of blanks is an error.
  it('refuses blanks for a segment', () => {
    expect(() => LegacyRouteAdapter.transform('a/ /b')).toThrow(
      'LegacyRouteAdapter.parse: "a/ /b" bad format',
    );
  });
});
