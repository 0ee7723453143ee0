/*
 * Checks how params, query text, headers and revisions become parts of a request, and how a
 * revision is read from a response. The helpers are called directly, and nothing is sent.
 */
import { Query } from '../query/query';
import { mergeHeaders } from './headers';
import { amendOptionsParams, appendParamsToUrl, composeDownloadUrl } from './params';
import { buildIfMatchHeaderValue, getEtag } from './revision';

describe('request helpers', () => {
  // Spaces in params become +, whereas query text uses %20. The second row has params without a
  // writable value, and they still push the query out.
  it.each([
    [{ q: 'a b,c', n: 5, b: false, list: [1], none: null }, 'x=1', '/u?q=a+b%2Cc&n=5&b=false'],
    [{ none: undefined }, 'x=1', '/u?'],
    [{}, 'eq(a,1)', '/u?eq(a,1)'],
    [undefined, '', '/u'],
  ])('writes params %j or the query into an address', (params, query, url) => {
    expect(appendParamsToUrl('/u', params, query)).toBe(url);
  });

  it('lets the caller replace params but not blank them', () => {
    const options = { params: { a: 2, b: null }, anonymous: true };
    expect(amendOptionsParams({ a: 1, b: 1 }, options)).toEqual({
      params: { a: 2, b: 1 },
      anonymous: true,
    });
  });

  it('composes the address of an export', () => {
    // An empty query must not leave a trailing & behind the format.
    expect(composeDownloadUrl('/u', 'csv', new Query())).toBe('/u?_format=csv');
    expect(composeDownloadUrl('/u', 'csv', new Query().eq('a', "b'c"))).toBe('/u?_format=csv&eq(a,b%27c)');
  });

  it('merges headers whatever their case', () => {
    const merged = mergeHeaders(
      { 'If-Match': '1', Accept: 'x' },
      undefined,
      new Headers({ 'if-match': '2' }),
      { accept: undefined },
    );
    // Headers iterates by lower-case name in sorted order, so this list does not follow the order
    // of insertion.
    expect([...merged]).toEqual([
      ['accept', 'x'],
      ['if-match', '2'],
    ]);
  });

  it.each([
    ['W/"3-abc"', { etag: '3-abc', weak: true }],
    ['"3-abc"', { etag: '3-abc', weak: false }],
    ['""', undefined],
  ])('reads the revision %s', (etag, revision) => {
    expect(getEtag(new Headers({ etag }))).toEqual(revision);
  });

  // Null entries are dropped before joining. A list of nothing but those gives an empty string,
  // while an empty list gives undefined.
  it('quotes every revision once', () => {
    expect(buildIfMatchHeaderValue(['1-a', '"2-b"', null])).toBe('"1-a", "2-b"');
    expect(buildIfMatchHeaderValue([undefined])).toBe('');
    expect(buildIfMatchHeaderValue([])).toBeUndefined();
  });
});
