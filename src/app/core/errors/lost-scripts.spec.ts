/*
 * Checks when a script that can't be loaded leads to a new start of the page. The first table
 * follows loading behind the screens, which has to fail repeatedly before anything happens; the
 * second follows a press by the user, which is answered at once. In both, a mocked `fetch` plays
 * the server, and `Restart` is mocked so that the page of the tests stays.
 */
import { TestBed } from '@angular/core/testing';
import { loadLate, loadPressed } from '@library/foundation/load-late';
import { ToastService } from '@library/kit/toast/toast.service';
import { Restart } from '../restart/restart';
import { startCore } from '../testing/start-core';
import { LostScripts } from './lost-scripts';

const lost = new TypeError('error loading dynamically imported module: icons.js');
const visit = (type: string) => [{ type }] as unknown as PerformanceEntryList;

afterEach(() => vi.useRealTimers());

// Each row after the first breaks one condition: the server answers 503, the page is itself a
// reload already, or the error is no script failure. Any of these alone prevents the restart.
it.each([
  ['comes with another page', lost, true, 'navigate', 1],
  ['is waited for while the server does not answer', lost, false, 'navigate', 0],
  ['brings no third page when the second lacks it, too', lost, true, 'reload', 0],
  ['may be there, and fail for another reason', new Error('No such icon'), true, 'navigate', 0],
])('a script that the browser has given up %s', async (_, error, ok, type, starts) => {
  startCore();
  vi.useFakeTimers();
  vi.spyOn(console, 'warn').mockReturnValue();
  vi.spyOn(window, 'fetch').mockImplementation(async () => new Response(null, { status: ok ? 200 : 503 }));
  // Stands in for the browser's record of how the page was opened, from which `reload` is
  // recognised.
  vi.spyOn(performance, 'getEntriesByType').mockReturnValue(visit(type));
  const restart = vi.spyOn(TestBed.inject(Restart), 'forRequiredNews').mockResolvedValue();
  TestBed.inject(LostScripts).follow();
  let isWanted = true;
  void loadLate(
    () => Promise.reject(error),
    () => isWanted,
  );
  // A restart takes three failed tries. After 9 seconds there has been none in any row; by 11
  // seconds the first row has its one.
  await vi.advanceTimersByTimeAsync(9000);
  expect(restart).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(2000);
  isWanted = false;
  expect(restart).toHaveBeenCalledTimes(starts);
});

it.each([
  ['comes with another page', true, 1, 0],
  ['is missed aloud while the server does not answer', false, 0, 1],
])('a script that somebody has pressed for %s', async (_, ok, starts, messages) => {
  startCore();
  vi.spyOn(window, 'fetch').mockImplementation(async () => new Response(null, { status: ok ? 200 : 503 }));
  const restart = vi.spyOn(TestBed.inject(Restart), 'forUser').mockResolvedValue(true);
  TestBed.inject(LostScripts).follow();
  // The caller still gets the original rejection; restart or message come in addition to it.
  await expect(loadPressed(() => Promise.reject(lost))).rejects.toBe(lost);
  // The handler asks the server first and nobody awaits it, so the counts are polled. Comparing
  // them as a pair shows that one outcome excludes the other.
  const seen = () => [restart.mock.calls.length, TestBed.inject(ToastService).toasts().length];
  await expect.poll(seen).toEqual([starts, messages]);
});
