/*
 * Checks the finished headers without sending anything. `headersOf` makes a new `ClientHeaders`
 * for each call, gives it the device and turns the signed result into a plain object, whose names
 * `Headers` has put in lower case. The cases then compare that object whole, or one entry of it.
 */
import { ClientHeaders } from './client-headers';
import type { ConnectionOptions } from './connection-options';

const options = { baseUrl: '', appId: 'app', platform: 'web' };
const request = { method: 'get', url: 'https://b.example/v0/me' };

async function headersOf(options: ConnectionOptions, extra = {}, deviceId: string | null = null) {
  const headers = new ClientHeaders(options);
  headers.deviceId = deviceId;
  return Object.fromEntries(await headers.getSigned({ ...request, ...extra }));
}

it('name the application and the device', async () => {
  // `options` has no version, and its place stays empty: `app||web`, not `app|web`.
  expect(await headersOf(options, { accessToken: 'token' }, 'device')).toEqual({
    'accept-language': 'source',
    authorization: 'Bearer token',
    'content-type': 'application/json',
    'x-korvane-app': 'app||web',
    'x-korvane-device': 'device',
  });
  expect(
    await headersOf({ ...options, excludeKorvaneRequestHeaders: true }, { multipart: true }, 'device'),
  ).toEqual({ 'accept-language': 'source' });
});

it('name the origin of the request', async () => {
  const origin = async (analytics: object) =>
    (await headersOf(options, { analytics }))['x-korvane-analytics'];
  expect(await origin({ origin: 'table', none: null, id: 'orders.status' })).toBe(
    'origin=table;id=orders.status',
  );
  // With its single entry left out the text is empty, so the header is not set at all.
  expect(await origin({ id: null })).toBeUndefined();
  // Just the run outside printable ASCII is encoded; the space and the 1 stay as they are.
  expect(await origin({ id: 'кран 1' })).toBe(`id=${encodeURIComponent('кран')} 1`);
});

it('let the caller replace them, though not by nothing', async () => {
  const headers = { 'Accept-Language': 'it', 'X-Korvane-App': '' };
  expect(await headersOf(options, { headers })).toMatchObject({
    'accept-language': 'it',
    'x-korvane-app': 'app||web',
  });
});

describe('a signature', () => {
  const application = { ...options, appSecret: 'secret' };

  // The 43 characters and one `=` are 32 bytes in base64. In the third case neither pair is whole:
  // `apiKey` lacks its secret, and so does `appId`.
  it.each<[string, ConnectionOptions, object, RegExp | undefined]>([
    ['is made with the application', application, {}, /^KORVANE app:[\w+/]{43}=$/],
    [
      'is made with a key of its own first',
      { ...application, apiKey: 'key', apiSecret: 's' },
      {},
      /^KORVANE key:/,
    ],
    ['needs a whole pair', { ...options, apiKey: 'key' }, {}, undefined],
    ['gives way to a token', application, { accessToken: 'token' }, /^Bearer token$/],
    ['gives way to the caller', application, { headers: { authorization: 'Own' } }, /^Own$/],
  ])('%s', async (_, options, extra, expected) => {
    const { authorization } = await headersOf(options, extra);
    if (expected) expect(authorization).toMatch(expected);
    else expect(authorization).toBeUndefined();
  });
});
