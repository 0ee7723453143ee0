/*
 * Settles the answers of DataSearch by hand to see what it shows. In the first test two searches
 * overtake each other and a third one fails; in the second a search fails for want of a network
 * and is repeated once the window gets its online event.
 */
import { TestBed } from '@angular/core/testing';
import { ErrorType, KnRequestError } from '@sdk';
import { DataSearch } from './data-search';

it('shows the latest answer, and takes it back when a search fails', async () => {
  const warn = vi.spyOn(console, 'warn').mockReturnValue();
  const answers = new Map<string, PromiseWithResolvers<string[] | undefined>>();
  // Keeps the resolvers of each search under its text, so that the test can answer in whatever
  // order it likes.
  const find = (text: string) => answers.set(text, Promise.withResolvers()).get(text)!.promise;
  const search = TestBed.runInInjectionContext(() => new DataSearch(find));

  const [early, late] = [search.search('e'), search.search('er')];
  answers.get('er')!.resolve(['Erik']);
  await late;
  // The older search is answered last, and its longer list must not replace what 'er' has found.
  answers.get('e')!.resolve(['Ivo', 'Erik']);
  await early;
  expect([search.found(), search.isRunning()]).toEqual([['Erik'], false]);

  const failed = search.search('eri');
  expect(search.isRunning()).toBe(true);
  answers.get('eri')!.reject(new Error('Out of reach'));
  await failed;
  expect([search.found(), search.isRunning()]).toEqual([undefined, false]);
  warn.mockRestore();
});

it('asks once more as soon as there is a network', async () => {
  vi.spyOn(console, 'warn').mockReturnValue();
  const find = vi.fn().mockRejectedValueOnce(new KnRequestError('No network', ErrorType.Connection));
  const search = TestBed.runInInjectionContext(() => new DataSearch(find.mockResolvedValue(['Erik'])));
  await search.search('er');
  expect(search.failure()).toBe('No network');
  // Runs the pending effects before the event is sent.
  TestBed.tick();
  dispatchEvent(new Event('online'));
  await vi.waitFor(() => expect([search.found(), search.failure()]).toEqual([['Erik'], undefined]));
  expect(find.mock.lastCall![0]).toBe('er');
});
