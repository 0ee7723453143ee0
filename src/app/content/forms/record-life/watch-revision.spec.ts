/*
 * Drives `watchRevision` on fake timers: a test lets one pause pass, which makes the watcher ask
 * for the revision, and then settles that question by hand through `answer`. The shared `record`
 * is what the user has open, so changing it between question and answer plays a save of the user's
 * own.
 */
import { ErrorHandler } from '@angular/core';
import { ErrorType, FormData, KnRequestError } from '@sdk';
import { watchRevision } from './watch-revision';

describe('watchRevision', () => {
  let record: FormData | undefined;
  let answer: (revision: string | Error) => Promise<void>;
  const changed = vi.fn();
  const get = vi.fn();
  const errors = { handleError: vi.fn() };

  beforeEach(() => {
    // Has to come before the subscription, because `interval` takes its timer then.
    vi.useFakeTimers();
    vi.clearAllMocks();
    record = { id: 'a', _rev: '1' };
    const ask = vi.fn(
      () =>
        new Promise<string>((resolve, reject) => {
          // Set anew by each question, so a test must `wait` before it answers. Advancing by zero
          // lets the promise callbacks run before the expectations.
          answer = async (revision) => {
            if (revision instanceof Error) reject(revision);
            else resolve(revision);
            await vi.advanceTimersByTimeAsync(0);
          };
        }),
    );
    const watching = watchRevision({ getRevision: ask, get }, () => record, errors as ErrorHandler).subscribe(
      changed,
    );
    return () => {
      watching.unsubscribe();
      vi.useRealTimers();
    };
  });

  const wait = () => vi.advanceTimersByTimeAsync(15_000);

  it('tells once of a change by somebody else, also after a failed question', async () => {
    await wait();
    await answer(new Error('No network'));
    expect(errors.handleError).toHaveBeenCalledOnce();
    await wait();
    await answer('1');
    expect(changed).not.toHaveBeenCalled();
    await wait();
    await answer('2');
    await wait();
    expect(changed).toHaveBeenCalledOnce();
  });

  it('tells of a deletion only when the platform itself does', async () => {
    const missing = (data?: object) => new KnRequestError('Not Found', ErrorType.NotFound, data, 404);
    // The first lookup fails with a bare 404, which ends as a handled error while the watching
    // goes on; the later ones carry a message and lead to 'gone'.
    get.mockRejectedValueOnce(missing()).mockRejectedValue(missing({ message: 'There is no document a' }));
    await wait();
    await answer(missing());
    expect(changed).not.toHaveBeenCalled();
    await wait();
    await answer(missing());
    expect(changed).toHaveBeenCalledExactlyOnceWith('gone');
  });

  it.each([
    ['runs', undefined],
    ['has ended', { id: 'a', _rev: '2' }],
  ])("never takes the user's own save for one, when it %s before the answer", async (_, present) => {
    await wait();
    // Asked with revision '1', the watcher now finds undefined or '2', and so drops the answer.
    record = present;
    await answer('2');
    expect(changed).not.toHaveBeenCalled();
  });
});
