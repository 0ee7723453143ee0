/*
 * Checks which addresses count as routes of an application that lives under /veldra/, whether the
 * route stands in the hash or in the path; undefined means the address is not taken over.
 */
import { findOwnRoute } from './own-links';

it.each([
  ['https://app.example/veldra/#/n/3/incident?a=1', '/n/3/incident?a=1'],
  ['https://app.example/veldra/n/3/incident;mode=detail?a=1', '/n/3/incident;mode=detail?a=1'],
  ['https://app.example/veldra/', '/'],
  ['https://app.example/veldra/#rules', ''],
  ['https://app.example/veldra/assets/rules.pdf', undefined],
  ['https://app.example/shop', undefined],
  ['https://tides.example/veldra/n/3', undefined],
  ['mailto:ada@tides.example', undefined],
])('%s leads to %o', (address, expected) => {
  expect(findOwnRoute(address, 'https://app.example/veldra/')).toBe(expected);
});
