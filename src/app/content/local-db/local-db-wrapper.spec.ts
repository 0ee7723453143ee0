/*
 * Tests `LocalDbWrapper` on a real IndexedDB that is deleted and filled with three records before
 * each test. Most tests hand the wrapper a connection through `db`; those about closing and
 * leaving the page give it the `open` function instead, so that it can connect again by itself.
 * The events `pagehide` and `pageshow` play a page that is left and comes back.
 */
import { TestBed } from '@angular/core/testing';
import { ErrorService } from '@app/core/errors/error-service';
import { startCore } from '@app/core/testing/start-core';
import { ErrorType } from '@sdk';
import { IDBPDatabase, deleteDB, openDB } from 'idb';
import { firstValueFrom, lastValueFrom, toArray } from 'rxjs';
import { LocalDbWrapper } from './local-db-wrapper';

const store = 'fruit';
const name = 'local-db-wrapper-spec';

const open = (version = 1): Promise<IDBPDatabase> =>
  openDB(name, version, {
    // `former` is 0 for a new database, so opening version 2 later keeps the store and its index.
    upgrade: (database, former) => {
      if (!former) database.createObjectStore(store).createIndex('colour', 'colour');
    },
  });

const basket = [
  { key: 'a', colour: 'red' },
  { key: 'b', colour: 'green' },
  { key: 'c', colour: 'red' },
];

let wrapper: LocalDbWrapper;

beforeEach(async () => {
  startCore();
  wrapper = new LocalDbWrapper(TestBed.inject(ErrorService));
  await deleteDB(name);
  wrapper.db = open();
  // The store has no key path, so the key has to be given beside each record.
  await wrapper.putAll(store, basket, ({ key }) => key);
});
// `deleteDB` waits for open connections, so one that stayed would hold up the next test.
afterEach(() => (wrapper.db = undefined));

const keys = () => lastValueFrom(wrapper.getKeys(store).pipe(toArray()));

it('finds records by their key and through an index', async () => {
  const all = (...query: Parameters<LocalDbWrapper['getAll']>) =>
    lastValueFrom(wrapper.getAll<(typeof basket)[0]>(...query).pipe(toArray()));
  expect(await wrapper.get(store, 'b')).toEqual(basket[1]);
  // Two records are red; the index orders equal colours by key, so 'a' comes first.
  expect(await wrapper.get(store, 'red', 'colour')).toEqual(basket[0]);
  expect(await wrapper.get(store, 'blue', 'colour')).toBeUndefined();
  expect(await wrapper.count(store, IDBKeyRange.lowerBound('b'))).toBe(2);
  expect(await wrapper.count(store, 'red', 'colour')).toBe(2);
  // Backwards, red comes before green, and 'c' before 'a' within red.
  expect((await all(store, null, 'colour', 'prev')).map(({ key }) => key)).toEqual(['c', 'a', 'b']);
  // Through an index these are the colours, not the keys of the records, and red is told once for
  // its two records.
  const colours = wrapper.getKeys(store, null, 'colour', 'nextunique').pipe(toArray());
  expect(await lastValueFrom(colours)).toEqual(['green', 'red']);
});

it('deletes just the records that are named', async () => {
  await wrapper.delete(store, []);
  // Deleting a key that doesn't exist is no error in IndexedDB.
  await wrapper.delete(store, ['a', 'c', 'gone']);
  expect(await keys()).toEqual(['b']);
  await wrapper.delete(store, 'b');
  expect(await keys()).toEqual([]);
});

it('keeps nothing of work that failed half-way', async () => {
  // A function can't be cloned into the database. Record 'd' could be stored and comes first, so
  // its absence afterwards shows that the whole transaction was undone.
  const unstorable = [{ key: 'd' }, { key: 'e', run: () => undefined }];
  await expect(wrapper.putAll(store, unstorable, ({ key }) => key)).rejects.toThrow('could not be cloned');
  expect(await keys()).toEqual(['a', 'b', 'c']);
});

it('ends a reading when nobody wants more of it', async () => {
  expect(await firstValueFrom(wrapper.getValues(store))).toEqual(basket[0]);
  // A transaction that still ran would hold this up.
  await wrapper.clear(store);
  expect(await wrapper.count(store)).toBe(0);
});

it('lets running work end on a connection that is replaced', async () => {
  // Neither is awaited before the connection is replaced. The reading waits for the writing on the
  // same store, so it sees four keys.
  const written = wrapper.put(store, { colour: 'blue' }, 'd');
  const read = lastValueFrom(wrapper.getKeys(store).pipe(toArray()));
  wrapper.db = open();
  await written;
  expect(await read).toHaveLength(4);
  expect(await keys()).toHaveLength(4);
});

it('lets go of a connection that has to close, and of one that never opened', async () => {
  // A newer version can't open while an older connection stays, so this resolves only once the
  // wrapper has let go.
  const newer = await open(2);
  expect(wrapper.db).toBeUndefined();
  await expect(wrapper.get(store, 'a')).rejects.toMatchObject({ type: ErrorType.NotFound });
  expect(() => wrapper.getKeys(store)).toThrow();
  // The database is at version 2 by now, so opening version 1 fails, and the wrapper must not hold
  // on to the failed attempt.
  wrapper.db = open();
  await expect(wrapper.get(store, 'a')).rejects.toMatchObject({ name: 'VersionError' });
  expect(wrapper.db).toBeUndefined();
  newer.close();
});

it('opens anew what the system has closed, and closes what a page that was left would hold', async () => {
  wrapper.db = undefined;
  wrapper = new LocalDbWrapper(TestBed.inject(ErrorService), open);
  expect(await keys()).toHaveLength(3);
  // Closes the connection without telling the wrapper, once before a write and once before a read.
  (await wrapper.db)!.close();
  await wrapper.put(store, {}, 'd');
  (await wrapper.db)!.close();
  expect(await keys()).toHaveLength(4);
  dispatchEvent(new Event('pagehide'));
  expect(wrapper.db).toBeUndefined();
  const opened = vi.spyOn(indexedDB, 'open');
  const count = wrapper.count(store);
  // Gives the count time to open a connection, which it may not do until `pageshow`.
  await new Promise((resolve) => setTimeout(resolve));
  expect(opened).not.toHaveBeenCalled();
  dispatchEvent(new Event('pageshow'));
  expect(await count).toBe(4);
});

it('holds nobody up once the page is left, and does its work when the page comes back', async () => {
  wrapper.db = undefined;
  wrapper = new LocalDbWrapper(TestBed.inject(ErrorService), open);
  let isSlow = true;
  const written = wrapper.tx(
    store,
    async (transaction) => {
      const target = transaction.objectStore(store);
      await target.put({ colour: 'black' }, 'd');
      // A transaction commits by itself once it has no request pending; these reads keep it open
      // until `isSlow` is false.
      while (isSlow) await target.get('a');
      await target.put({ colour: 'white' }, 'e');
    },
    'readwrite',
  );
  await new Promise((resolve) => setTimeout(resolve, 50));
  dispatchEvent(new Event('pagehide'));
  const other = await open();
  await other.put(store, {}, 'f');
  // The missing 'd' shows that leaving the page undid the unfinished transaction, which would
  // otherwise have blocked the write of 'f'.
  expect(await other.getAllKeys(store)).toEqual(['a', 'b', 'c', 'f']);
  other.close();
  isSlow = false;
  dispatchEvent(new Event('pageshow'));
  await written;
  // Having 'd' and 'e' now means that the work was run again from its start, so a callback given
  // to `tx` must bear being repeated.
  expect(await keys()).toEqual(['a', 'b', 'c', 'd', 'e', 'f']);
});

it('does not take an abort of the database for one of the user', async () => {
  const work = wrapper.tx(store, async (transaction) => transaction.abort(), 'readwrite');
  // The name has to be 'Error' rather than 'AbortError', by which callers would take it for a
  // cancellation.
  await expect(work).rejects.toMatchObject({ name: 'Error', message: expect.stringContaining('gave up') });
});
