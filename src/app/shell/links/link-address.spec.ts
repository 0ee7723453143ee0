/*
 * Checks that a link loses its company and project, and that its query becomes matrix parameters
 * of the last segment.
 */
import { DefaultUrlSerializer } from '@angular/router';
import { toProjectAddress } from './link-address';

it.each([
  ['/e/acme/harbour', '/'],
  ['/e/acme/harbour?utm_source=mail', '/'],
  ['/e/acme/harbour/n/5?x=1&y=2', '/n/5;x=1;y=2'],
  ['/e/acme/harbour/n/5;x=1/form-data/b/7;tab=2?y=2', '/n/5;x=1/form-data/b/7;tab=2;y=2'],
  ['/e/acme/harbour/claims/a%2Fb?next=%2Fn%2F5%3Bz%3D1', '/claims/a%2Fb;next=%2Fn%2F5%3Bz%3D1'],
  ['/e/acme/harbour/claims/~detail;id=9', '/claims/9;mode=detail'],
  ['/e/acme/harbour/claims/~detail?id=9', '/claims/9;mode=detail'],
])('the link %s leads to %s', (link, expected) => {
  // Parsing decodes the segments, so "a%2Fb" arrives as "a/b" and has to be encoded again.
  const { root, queryParams } = new DefaultUrlSerializer().parse(link);
  expect(toProjectAddress(root.children['primary'].segments, queryParams)).toBe(expected);
});
