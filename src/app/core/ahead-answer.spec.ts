/*
 * Counts the calls of `fetch` to tell an answer asked for ahead from a new one.
 */
import { AheadAnswer } from './ahead-answer';
import { Epoch } from './epoch';

it('gives an answer that was asked for ahead once, and one that did not come not at all', async () => {
  const fetch = vi.fn(async () => fetch.mock.calls.length);
  const answer = new AheadAnswer(new Epoch(), fetch);
  answer.askAhead();
  expect([await answer.ask().answer, await answer.ask().answer]).toEqual([1, 2]);

  fetch.mockRejectedValueOnce(new Error('Busy'));
  answer.askAhead();
  // Lets the rejection arrive, which drops the question.
  await Promise.resolve();
  // The failure was call 3.
  expect(await answer.ask().answer).toBe(4);
});
