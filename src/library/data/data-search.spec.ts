import { TestBed } from '@angular/core/testing';
import { DataSearch } from './data-search';

it('shows the latest answer, and takes it back when a search fails', async () => {
  const warn = vi.spyOn(console, 'warn').mockReturnValue();
  const answers = new Map<string, PromiseWithResolvers<string[] | undefined>>();
  const find = (text: string) => answers.set(text, Promise.withResolvers()).get(text)!.promise;
  const search = TestBed.runInInjectionContext(() => new DataSearch(find));

  const [early, late] = [search.search('e'), search.search('er')];
  answers.get('er')!.resolve(['Erik']);
  await late;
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
