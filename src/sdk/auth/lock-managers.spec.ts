/*
 * Runs the three lock managers through the same contest of two tabs, each tab being a manager of
 * its own, and then tries the take-over rules on local storage. Counting calls of `setTimeout`
 * shows how often a tab has waited.
 */
import { generateUUID } from '../crypto/uuid';
import { IDBLockManager } from './idb-lock-manager';
import { LocalStorageLockManager } from './local-storage-lock-manager';
import { WebLockManager } from './web-lock-manager';

const managers = [WebLockManager, LocalStorageLockManager, IDBLockManager];

beforeEach(() => {
  // Short waits, yet no two tabs with the same number.
  let draws = 0;
  // Gives 0.001 to 0.004, then 0, in turn: waits of 0 to 8 ms, and different numbers for two
  // `IDBLockManager`s made one after the other.
  vi.spyOn(Math, 'random').mockImplementation(() => (++draws % 5) / 1000);
});

afterEach(() => vi.restoreAllMocks());

it.each(managers)('%o lets one tab in at a time, and the next after a failure', async (Manager) => {
  const name = generateUUID();
  const log: string[] = [];
  const use = (tab: string) =>
    new Manager().request(name, async () => {
      log.push(`${tab} in`);
      await new Promise((resolve) => setTimeout(resolve, 5));
      log.push(`${tab} out`);
      if (tab === 'a') throw new Error('failed');
      return tab;
    });
  const outcomes = await Promise.allSettled([use('a'), use('b')]);
  // Either tab may come first, hence the sorting; had they overlapped, a pair would mix both tabs.
  expect([log.slice(0, 2), log.slice(2)].sort()).toEqual([
    ['a in', 'a out'],
    ['b in', 'b out'],
  ]);
  expect(outcomes).toMatchObject([{ reason: { message: 'failed' } }, { value: 'b' }]);
});

describe('a lock in local storage', () => {
  const lock = (body: () => Promise<unknown>) => new LocalStorageLockManager().request('lock', body);

  it('is taken over from a tab that was closed while it held it', async () => {
    localStorage.setItem('lock', 'closed tab');
    const waits = vi.spyOn(globalThis, 'setTimeout');
    // Five looks find the entry held, each followed by a wait; the sixth takes it over without
    // asking.
    await lock(async () => expect(waits).toHaveBeenCalledTimes(5));
    expect(localStorage.getItem('lock')).toBeNull();
  });

  it('is freed in the end by who lost it', async () => {
    // Releasing finds a stranger's value five times, waiting after each, and then removes it
    // anyway.
    await lock(async () => localStorage.setItem('lock', 'thief'));
    expect(localStorage.getItem('lock')).toBeNull();
  });

  it('is waited for again after a take-over that another tab won', async () => {
    localStorage.setItem('lock', 'closed tab');
    const write = Storage.prototype.setItem;
    vi.spyOn(Storage.prototype, 'setItem').mockImplementationOnce(function (this: Storage, name) {
      write.call(this, name, 'faster tab');
    });
    const waits = vi.spyOn(globalThis, 'setTimeout');
    // Five waits lead to the first take-over, one follows its loss, and five more lead to the
    // second.
    await lock(async () => expect(waits).toHaveBeenCalledTimes(11));
  });
});
