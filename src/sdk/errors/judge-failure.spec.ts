/*
 * Sets faults on a local platform, sends requests through a signed-in client and checks what
 * `judgeFailure` and `endsSession` make of the failures. `failureOf` carries each case: it signs
 * in, picks an address, plants the fault there, sends the request and hands back the rejection.
 * Reading and uploading must lead to the same judgement.
 */
import { anyAnswer, causeFault, signIn, webPage } from '../testing/local-platform';
import type { Client } from '../transport/client';
import { ErrorType } from './error-type';
import { endsSession, judgeFailure } from './judge-failure';
import { KnError } from './kn-error';

/** How a request fails at an address where the same thing always goes wrong. */
async function failureOf(fault: object, send: (client: Client, url: string) => Promise<unknown>) {
  const { client } = await signIn();
  // A random address keeps the fault of one case away from the requests of another.
  const url = client.buildUrl(crypto.randomUUID());
  // `times` stands after the spread, so it wins over any count in `fault`, and repeated requests
  // meet the same fault.
  await causeFault(new URL(url).pathname, { ...fault, times: 99 });
  // A request that succeeds must fail the test. The second handler does not catch what the first
  // one throws, so that failure is not mistaken for the expected one.
  return send(client, url).then(
    () => expect.fail('must fail'),
    (failure: unknown) => failure,
  );
}

const read = (client: Client, url: string) => client.get(url, anyAnswer);
const upload = (client: Client, url: string) => client.upload(new File(['x'], 'notes.txt'), url);

// The body matters as much as the status: a bare 403 is a refusal, but a web page with 403 means
// the platform was not reached. 413 is final even from a web page, since it is judged before the
// body.
it.each<[string, object, string]>([
  ['a refusal', { status: 403 }, 'refused'],
  ['a missing record', { status: 404 }, 'refused'],
  ['a gateway that takes nothing so large', webPage(413), 'refused'],
  ['a session that has ended', { status: 401 }, 'busy'],
  [
    'a token that has run out, in plain words',
    { status: 401, body: 'Expired', contentType: 'text/plain' },
    'busy',
  ],
  ['a platform that was too slow', { status: 408 }, 'busy'],
  ['a platform that is asked too often', { status: 429 }, 'busy'],
  ['a platform out of order', { status: 503 }, 'busy'],
  ['a web filter', webPage(403), 'out of reach'],
  ['a login page', webPage(), 'out of reach'],
  ['a lost connection', { drop: 'before' }, 'out of reach'],
])('tells %s from other failures', async (_, fault, judgement) => {
  expect(judgeFailure(await failureOf(fault, read))).toBe(judgement);
  expect(judgeFailure(await failureOf(fault, upload))).toBe(judgement);
});

it('goes by the status where an answer has no body', async () => {
  // An answer to HEAD has no body, so nothing shows that a web page stood behind the 404.
  const failure = await failureOf(webPage(404), (client, url) => client.head(url));
  expect(judgeFailure(failure)).toBe('refused');
});

// Neither error has a code, so the type decides: `Validation` is final, while a plain Error
// becomes `Unknown`, which is not.
it('goes by the kind where nothing was asked', () => {
  expect(judgeFailure(new KnError('No such step', ErrorType.Validation))).toBe('refused');
  expect(judgeFailure(new Error('Odd'))).toBe('out of reach');
});

// A listed status is not enough: the body must also have been parsed into a dictionary, which a
// web page or plain text is not.
it.each<[object, boolean]>([
  [{ status: 401 }, true],
  [{ status: 403 }, true],
  [{ status: 404 }, false],
  [{ status: 429 }, false],
  [webPage(403), false],
  [{ status: 401, body: 'Starting', contentType: 'text/plain' }, false],
  [{ status: 401, body: '', contentType: 'text/plain' }, false],
])('ends a session at %j: %s', async (fault, ends) => {
  expect(endsSession(await failureOf(fault, read))).toBe(ends);
});
