/*
 * Checks the index in a real browser database, first with the writer alone and known sentences,
 * then through the update hook with invented texts. Each test starts with an empty database, and
 * both read the whole store back to compare it.
 */
import { TestBed } from '@angular/core/testing';
import { ErrorService } from '@app/core/errors/error-service';
import { startCore } from '@app/core/testing/start-core';
import { deleteDB } from 'idb';
import { lastValueFrom, toArray } from 'rxjs';
import { LocalDbWrapper } from '../local-db/local-db-wrapper';
import { createContentDb } from '../offline/content-database';
import { ContentInfo, getContentDbName } from '../offline/content-info';
import { OfflineContentPackage } from '../offline/content-package';
import { ContentDbStore } from '../offline/content-stores';
import { PostUpdateHook } from '../offline/post-update-hook';
import { ContentIndexWriter } from './content-index-writer';

const info = { tenant: 'default', projectId: 'index-spec', userId: '1', name: '1' } as ContentInfo;
let db: LocalDbWrapper;

beforeEach(async () => {
  startCore();
  // Removed before the wrapper opens it, so that no entries of an earlier run are left.
  await deleteDB(getContentDbName(info));
  db = new LocalDbWrapper(TestBed.inject(ErrorService), () => createContentDb(info));
});
afterEach(() => (db.db = undefined));

/**
 * Gathers the stored entries into one object, with the token as name and the list of text keys as
 * value.
 */
async function readIndex(): Promise<Record<string, unknown>> {
  const entries = await lastValueFrom(db.getAll<string[]>(ContentDbStore.Indexes).pipe(toArray()));
  return Object.fromEntries(entries.map(({ key, value }) => [key, value]));
}

it('finds the texts of a word in all its forms, each once', async () => {
  const writer = new ContentIndexWriter(db);
  await writer.index('a', 'The crane was inspected, and inspected again.');
  await writer.index('b', 'Inspecting the “Cranes” on tower-block 4');
  // The same text under the same key once more, which must not add a second a to any list.
  await writer.index('a', 'The crane was inspected, and inspected again.');
  await writer.index('c', ' ');
  // In the order of writing, as new keys are added at the end. “Cranes” loses its quotes, its s
  // and then its e, and so meets crane at cran.
  const both = ['a', 'b'];
  expect(await readIndex()).toEqual({
    ...{ cran: both, inspect: both, again: ['a'] },
    ...{ tower: ['b'], block: ['b'], 4: ['b'] },
  });
});

it('reports each entry that it has indexed', async () => {
  vi.spyOn(console, 'log').mockReturnValue();
  const steps = await lastValueFrom(
    TestBed.inject(PostUpdateHook)
      .run(db, {} as OfflineContentPackage)
      .pipe(toArray()),
  );
  // Fifty is the entryCount of the fake hook; the steps have to arrive in order and without gaps.
  expect(steps).toEqual(Array.from({ length: 50 }, (_, index) => ({ done: index + 1, total: 50 })));
  // The words are random, so only a lower bound can be tested. Fifty texts of 24.5 words on
  // average draw about 1225 times from 2000 words, which leaves ample room above 100.
  expect(Object.keys(await readIndex()).length).toBeGreaterThan(100);
});
