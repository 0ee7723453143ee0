/*
 * Checks which route a click on a link gives, for an application that lives below `/veldra/`. The
 * events are bare objects with a `target`: modifier keys left undefined count as not pressed.
 */
import { findOwnRoute } from './own-route';

it.each([
  ['https://app.example/veldra/#/n/3/incident?a=1', '/n/3/incident?a=1'],
  ['https://app.example/veldra/n/3/incident;mode=detail?a=1', '/n/3/incident;mode=detail?a=1'],
  ['https://app.example/veldra/', '/'],
  ['https://app.example/veldra/#rules', ''],
  ['https://app.example/veldra/assets/rules.pdf', undefined],
  ['https://app.example/shop', undefined],
  ['https://tides.example/veldra/n/3', undefined],
  ['mailto:ada@tides.example', undefined],
])('%s leads to %o', (href, expected) => {
  vi.spyOn(document, 'baseURI', 'get').mockReturnValue('https://app.example/veldra/');
  const target = Object.assign(document.createElement('a'), { href });
  expect(findOwnRoute({ target } as unknown as MouseEvent)).toBe(expected);
});

// Only addresses written with a host are held against the ways in. `e/acme/3` is one, `education`
// is not, as the `e` must end there, and an empty path passes.
it.each([
  ['/veldra/n/3', '/n/3'],
  ['//HOST/veldra/#/n/3', '/n/3'],
  ['//HOST/veldra/?tenant=acme', '/?tenant=acme'],
  ['//HOST/veldra/e/acme/3?a=/wiki', '/e/acme/3?a=/wiki'],
  ['//HOST/veldra/wiki/start?next=/e/', undefined],
  ['//HOST/veldra/education', undefined],
])('%s leads to %o where routes stand after "#"', (address, expected) => {
  const { hash, host, origin } = location;
  vi.spyOn(document, 'baseURI', 'get').mockReturnValue(`${origin}/veldra/`);
  const target = Object.assign(document.createElement('a'), { href: address.replace('HOST', host) });
  // A hash that begins with `#/` is what tells that routes stand after "#".
  location.hash = '#/n/1';
  expect(findOwnRoute({ target } as unknown as MouseEvent)).toBe(expected);
  location.hash = hash;
});
