/*
 * Checks how callers share one request: leaving by signal rejects only the one who leaves, and the
 * request is aborted with the last.
 */
import { SharedRequest } from './shared-request';

it('ends when the last one has left, and not while somebody still waits', async () => {
  let ended = false;
  const { promise, resolve } = Promise.withResolvers<string>();
  const request = new SharedRequest((signal) => {
    signal.addEventListener('abort', () => (ended = true));
    return promise;
  });
  const [first, second] = [new AbortController(), new AbortController()];
  const answers = [first, second].map(({ signal }) => request.join(signal));
  first.abort();
  await expect(answers[0]).rejects.toMatchObject({ name: 'AbortError' });
  // One of two has left, so the count is 1 and the request goes on.
  expect([ended, request.isGivenUp]).toEqual([false, false]);
  second.abort();
  await expect(answers[1]).rejects.toMatchObject({ name: 'AbortError' });
  expect([ended, request.isGivenUp]).toEqual([true, true]);
  resolve('late');
});

it('keeps its answer for those who come later, also after those have left who had it', async () => {
  const request = new SharedRequest(async () => 'answer');
  const leaving = new AbortController();
  expect(await request.join(leaving.signal)).toBe('answer');
  // The answer has already removed the abort listeners, so this abort no longer lowers the count
  // and ends nothing.
  leaving.abort();
  expect([request.isGivenUp, await request.join()]).toEqual([false, 'answer']);
});
