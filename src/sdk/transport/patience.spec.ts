/*
 * Checks when a client whose patience is cut to 500 ms gives up, and when it keeps waiting. Delays
 * come from faults set at the local platform, trickling answers from a replaced `fetch`. Each test
 * signs in first, sets its fault or stream and then sends, with waits chosen to fall on either
 * side of the 500 ms.
 */
import { ErrorType } from '../errors/error-type';
import { anyAnswer, causeFault, signIn } from '../testing/local-platform';
import { losePatience } from '../testing/lose-patience';
import { watchFetch } from '../testing/watch-fetch';
import type { Client } from './client';

const silence = { type: ErrorType.Connection, message: 'The platform does not answer' };

/** A client that soon gives up. Signing in may take its time, as on a busy machine. */
async function startImpatient() {
  const session = await signIn();
  return { ...session, regain: losePatience(500) };
}

const pause = (milliseconds: number) => new Promise((resolve) => setTimeout(resolve, milliseconds));

/** Answers with a text of `parts` letters, one every 100 ms, and then ends or not. */
function answerSlowly(parts: number, ends: boolean): void {
  watchFetch(() => {
    const body = new ReadableStream<Uint8Array>({
      async start(stream) {
        for (let part = 0; part < parts; part++) {
          stream.enqueue(new TextEncoder().encode('a'));
          await pause(100);
        }
        // Left open, the stream keeps the reader's next read pending, so that only the patience
        // timer can end the request.
        if (ends) stream.close();
      },
    });
    return new Response(body, { headers: { 'Content-Type': 'text/csv' } });
  });
}

it.each<[string, (client: Client, url: string) => Promise<unknown>]>([
  ['a request', (client, url) => client.get(url, anyAnswer)],
  ['an upload', (client, url) => client.upload(new File(['x'], 'notes.txt'), url)],
])('gives up %s that is never answered', async (_, send) => {
  const { client } = await startImpatient();
  const url = client.buildUrl(crypto.randomUUID());
  await causeFault(new URL(url).pathname, { delay: 60_000, times: 99 });
  await expect(send(client, url)).rejects.toMatchObject(silence);
});

it('waits as long as the caller wants', async () => {
  const { client } = await startImpatient();
  // 800 ms is beyond the shortened 500 but well within the 5000 that this request brings along.
  await causeFault('/v0/me', { delay: 800 });
  await expect(client.get(client.buildUrl('me'), { ...anyAnswer, patience: 5000 })).resolves.toHaveProperty(
    'id',
  );
});

it('gives a long record the time that it needs on the way', async () => {
  const { client } = await startImpatient();
  const url = client.buildUrl(crypto.randomUUID());
  await causeFault(new URL(url).pathname, { delay: 1000, body: { id: 1 }, status: 200 });
  // The body adds a millisecond for each byte: some 2000 on top of the 500 outlast the delay of
  // 1000.
  await expect(client.put(url, 'x'.repeat(2000), anyAnswer)).resolves.toEqual({ id: 1 });
});

it('waits for an answer that arrives slowly, until nothing more comes', async () => {
  const { client } = await startImpatient();
  // Eight letters take 800 ms in all, yet each one renews the 500 ms, and the gaps last only 100.
  answerSlowly(8, true);
  await expect(client.get(client.buildUrl('slow'), anyAnswer)).resolves.toBe('aaaaaaaa');
  answerSlowly(2, false);
  await expect(client.get(client.buildUrl('stuck'), anyAnswer)).rejects.toMatchObject(silence);
});

it('lets requests go on without a renewal that takes long, and keeps its late tokens', async () => {
  const { client, storage, regain } = await startImpatient();
  const { token } = storage;
  // Without a moment of expiry the token counts as expired, so the next read has to renew it
  // first.
  storage.expiresAt = null;
  const fetches = watchFetch();
  await causeFault('/oauth', { delay: 2000 });
  const read = () => client.get(client.buildUrl('me'), anyAnswer);
  await expect(read()).rejects.toMatchObject(silence);
  // The renewal is still under way, so this read meets the same failed wait and starts no second
  // renewal.
  await expect(read()).rejects.toMatchObject(silence);
  expect(storage.token).toBe(token);
  await expect.poll(() => storage.token).not.toBe(token);
  regain();
  await expect(read()).resolves.toHaveProperty('id');
  // A second call would mean that the refresh token had been spent twice.
  expect(fetches.to('/oauth')).toHaveLength(1);
});
