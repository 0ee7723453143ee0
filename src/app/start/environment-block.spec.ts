/*
 * Checks how a start gets its settings and its address. Settings come from a template element in
 * the page, or from a request when that holds nothing that parses, and may then be pointed at a
 * local platform. The table at the end runs addresses through hashAddressOf, at the root of a host
 * and again in a folder. Pages are parsed from strings and locations are URL objects, so no case
 * depends on the page that runs the tests.
 */
import { Environment } from '../core/environment';
import { readEnvironment } from '../core/read-environment';
import { withDevelopmentOverride } from './environment-block';
import { hashAddressOf } from './hash-address';

const environment = {
  env: 'localhost',
  korvane: { tenant: 'pellworth', baseUrl: 'https://x' },
} as Environment;

function pageWith(html: string): Document {
  return new DOMParser().parseFromString(html, 'text/html');
}

describe('the environment block', () => {
  it('is the text of the template', async () => {
    const page = pageWith(`<template id="env">${JSON.stringify(environment)}</template>`);
    expect(await readEnvironment(page)).toEqual(environment);
  });

  it('need not name an environment', async () => {
    // Valid JSON without any fields still counts as settings: only env is filled in, and nothing
    // is fetched.
    expect(await readEnvironment(pageWith('<template id="env">{}</template>'))).toEqual({ env: 'prod' });
  });

  it('may write names of digits as numbers', async () => {
    const page = pageWith(
      '<template id="env">{"korvane":{"tenant":12,"projectId":7,"maxImageWidth":800}}</template>',
    );
    const { korvane } = await readEnvironment(page);
    expect(korvane).toEqual({ tenant: '12', projectId: '7', maxImageWidth: 800 });
  });

  it.each(['', '<template id="env"></template>', '<template id="env">{"env"</template>'])(
    'gives way to environment.json when the page holds %j',
    async (html) => {
      // Answers a single request. A page without a template, an empty template and JSON that
      // breaks off each have to lead to it.
      vi.spyOn(window, 'fetch').mockResolvedValueOnce(Response.json(environment));
      const page = pageWith(html);
      expect(await readEnvironment(page)).toEqual(environment);
      // These pages have no title of their own, so it can only come from env in the fetched
      // settings.
      expect(page.title).toBe('localhost');
    },
  );

  it('names the local platform on the development port only', () => {
    expect(withDevelopmentOverride(environment, '8031').korvane).toMatchObject({
      tenant: 'default',
      baseUrl: 'http://localhost:5171',
    });
    // toBe asks for the very same object: on another port nothing is copied.
    expect(withDevelopmentOverride(environment, '80')).toBe(environment);
    expect(withDevelopmentOverride({ ...environment, env: 'prod' }, '8031').korvane).toBe(
      environment.korvane,
    );
  });
});

it.each([
  ['/', undefined],
  ['/index.html', undefined],
  ['/#/n/5/f1', undefined],
  ['/?ticket=a#/n/5/f1', undefined],
  ['/login/sso?code=a%2Bb&state=c', '/#/login/sso?code=a%2Bb&state=c'],
  ['/e/acme/7/n/5', '/#/e/acme/7/n/5'],
  ['/?iss=x&tenant=y', '/#/?iss=x&tenant=y'],
])('moves %s into the fragment as %s', (address, expected) => {
  const location = (path: string) => new URL(path, 'https://app.example') as unknown as Location;
  expect(hashAddressOf(location(address), 'https://app.example/')).toBe(expected);
  // In a folder it keeps to that.
  const inFolder = hashAddressOf(location(`/test${address}`), 'https://app.example/test/');
  // Undefined stays undefined; otherwise the folder goes in front, so /test/e/acme/7/n/5 has to
  // become /test/#/e/acme/7/n/5.
  expect(inFolder).toBe(expected && `/test${expected}`);
});
