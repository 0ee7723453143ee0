/*
 * Checks that only the newest task may answer, that the end of the owner stops everything, and how
 * failures are passed on. `setUp` gives each case its own owner to destroy and records the signal
 * of each task that really starts.
 */
import { EnvironmentInjector, createEnvironmentInjector } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { LatestTask } from './latest-task';

const abortError = expect.objectContaining({ name: 'AbortError' });

function setUp() {
  // A child injector can be destroyed alone, which triggers the `DestroyRef` that `LatestTask`
  // injects in its context.
  const owner = createEnvironmentInjector([], TestBed.inject(EnvironmentInjector));
  const searches = owner.runInContext(() => new LatestTask());
  const signals: AbortSignal[] = [];
  const search = (text: string, answer: Promise<unknown> = Promise.resolve()) =>
    searches.run(async (signal) => {
      signals.push(signal);
      await answer;
      return text;
    });
  return { owner, search, signals };
}

it('drops the answer of an older task, however late it comes', async () => {
  const { search, signals } = setUp();
  let answer!: () => void;
  const older = search('a', new Promise<void>((resolve) => (answer = resolve)));
  const newer = search('ab');
  await expect(older).rejects.toEqual(abortError);
  // The older task finishes only now, after its promise has been rejected, so its answer can no
  // longer change anything.
  answer();
  await expect(newer).resolves.toBe('ab');
  expect(signals.map((signal) => signal.aborted)).toEqual([true, false]);
});

it('lets nothing through once its owner is gone', async () => {
  const { owner, search, signals } = setUp();
  const running = search('a');
  owner.destroy();
  await expect(running).rejects.toEqual(abortError);
  await expect(search('b')).rejects.toEqual(abortError);
  // The second search was refused before its task was called, hence just one signal.
  expect(signals).toHaveLength(1);
});

it('passes on how a task fails, also one that somebody else has ended', async () => {
  const { search } = setUp();
  await expect(search('a', Promise.reject(new Error('offline')))).rejects.toThrow('offline');
  // Its own signal was not aborted, so this `AbortError` comes from elsewhere and its cause is
  // reported instead.
  const ended = Object.assign(new DOMException('', 'AbortError'), { cause: new Error('signed out') });
  await expect(search('b', Promise.reject(ended))).rejects.toThrow('signed out');
});
