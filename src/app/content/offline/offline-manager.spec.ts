import { TestBed } from '@angular/core/testing';
import { StoredContext } from '@app/core/context/stored-context';
import { ContentClient, ErrorType, PublishedContent, Query } from '@sdk';
import { deleteDB } from 'idb';
import { Observable, lastValueFrom, toArray } from 'rxjs';
import { OwnPlatform } from '../testing/own-platform';
import { signInAs, startContent } from '../testing/signed-in';
import { VeldraContent } from '../veldra-content';
import { LocalDbWrapper } from '../local-db/local-db-wrapper';
import { ContentLoader } from './content-loader';
import { ContentDbStore } from './content-stores';
import { OfflineManager } from './offline-manager';
import { PostUpdateHook } from './post-update-hook';
import { TenantDatabase } from './tenant-database';

let platform: OwnPlatform;

const manager = () => TestBed.inject(OfflineManager);
const content = () => TestBed.inject(PublishedContent);
const install = () => lastValueFrom(manager().updateContent().pipe(toArray()));

async function enter(username = 'admin', hook: PostUpdateHook | null = null): Promise<void> {
  await startContent(platform, [
    { provide: PublishedContent, useExisting: VeldraContent },
    { provide: PostUpdateHook, useValue: hook },
  ]);
  if (username !== 'admin') await signInAs(username);
  TestBed.inject(StoredContext).project = { id: 'harbour', name: 'Harbour', offline: true };
}

/** Nothing of the platform can be reached while this runs. */
async function withoutNetwork<T>(work: () => Promise<T>): Promise<T> {
  const network = vi.spyOn(window, 'fetch').mockRejectedValue(new TypeError('Failed to fetch'));
  try {
    return await work();
  } finally {
    network.mockRestore();
  }
}

beforeEach(async () => {
  vi.spyOn(console, 'log').mockReturnValue();
  vi.spyOn(console, 'info').mockReturnValue();
  vi.spyOn(console, 'warn').mockReturnValue();
  platform = await OwnPlatform.start();
  const databases = await indexedDB.databases();
  await Promise.all(databases.flatMap(({ name }) => (name?.startsWith('content-') ? deleteDB(name) : [])));
  await enter();
});

it('keeps a project on the device, and reads it without a network', async () => {
  const steps = await install();
  const done = steps.map((step) => step.done);
  expect(done).toEqual([...done].sort((a, b) => a - b));
  expect(done.at(-1)).toBe(1000);

  await withoutNetwork(async () => {
    const home = await content().getPage('welcome');
    expect(await content().getPage('1')).toMatchObject({ identifier: home['identifier'] });
    const [{ value: pictures }] = home['fields'] as { value: { url: string }[] }[];
    expect(pictures[0].url).toMatch(/^data:image\/svg/);
    expect(await content().getForm('incident-report', 1)).toMatchObject({ version: 1 });
    expect(await content().getCollectionItem('sites', '2')).toMatchObject({ id: 2 });
    const names = async (query: Query) =>
      (await content().queryCollection('sites', query)).map((site) => site['name']);
    expect(await names(new Query().q('ferry').limit(5))).toEqual(['Café & ferry pier']);
    expect(await content().getAssetUrl('3')).toMatch(/^blob:/);
    expect(await content().getIdentifiers()).toHaveProperty('welcome');
    expect((await content().getStructure()).nodeId).toBe('0');
    await expect(content().getPage('gone')).rejects.toMatchObject({ type: ErrorType.NotFound });
  });
});

it('lets a hook work on the new content, and does without one that fails', async () => {
  const pages: number[] = [];
  const run = (db: LocalDbWrapper) =>
    new Observable<never>((progress) => {
      const count = db.count(ContentDbStore.Pages).then((found) => pages.push(found));
      void count.then(() => progress.error(new Error('Broken')));
    });
  await enter('admin', { run });
  expect((await install()).at(-1)?.done).toBe(1000);
  expect(pages).toEqual([expect.toSatisfy((count: number) => count > 0)]);
  expect(await manager().openContentDB()).toBeDefined();
});

/** From the given operation on, counted over network and database, nothing works: the browser has died. */
async function dieAt(moment: number, work: () => Promise<unknown>): Promise<number> {
  let count = 0;
  const mortal = <Work extends (...args: never[]) => Promise<unknown>>(original: Work) =>
    function (this: unknown, ...args: Parameters<Work>) {
      return ++count > moment ? Promise.reject(new TypeError('Gone')) : original.apply(this, args);
    } as Work;
  const { prototype } = LocalDbWrapper;
  const { tx } = prototype;
  const { fetch } = window;
  const spies = [
    vi.spyOn(window, 'fetch').mockImplementation(mortal(fetch)),
    vi.spyOn(prototype, 'tx').mockImplementation(mortal(tx)),
  ];
  await work().catch(() => undefined);
  for (const spy of spies) spy.mockRestore();
  return count;
}

it('leaves the old version or the new one, wherever an installation breaks off', async () => {
  await install();
  const title = (version: number) => `Version ${version}`;
  const publish = async (version: number) => {
    const { fields } = await TestBed.inject(ContentClient).getPage('welcome');
    const page = { id: 1, identifier: 'welcome', title: title(version), _title: title(version), fields };
    await platform.publish({ pages: [page] });
  };
  await publish(2);
  const operations = await dieAt(Infinity, install);
  expect(operations).toBeGreaterThan(20);

  let installed = 2;
  for (let moment = 1; moment < operations; moment += 5) {
    await publish(installed + 1);
    await dieAt(moment, install);
    await enter();
    await withoutNetwork(async () => {
      const { title: found } = await content().getPage('welcome');
      expect([title(installed), title(installed + 1)]).toContain(found);
      expect(await content().queryForms()).not.toHaveLength(0);
    });
    await manager().cleanUp();
    await install();
    manager().installed.changeOver();
    installed++;
    expect((await withoutNetwork(() => content().getPage('welcome')))['title']).toBe(title(installed));
  }
  await manager().cleanUp();
  const left = (await indexedDB.databases()).filter(({ name }) => name?.startsWith('content-default/'));
  expect(left).toHaveLength(1);
});

it('keeps the content of each user apart, and fetches no file again', async () => {
  const titleOf = () => withoutNetwork(async () => (await content().getPage('welcome'))['title']);
  await install();
  const files = vi.spyOn(ContentLoader.prototype, 'loadAsset');
  await platform.publish({
    pages: [{ id: 1, identifier: 'welcome', title: 'New', _title: 'New', fields: [] }],
  });
  await enter('inspector');
  expect(await manager().openContentDB()).toBeUndefined();
  await install();
  expect(await titleOf()).toBe('New');
  expect(files).not.toHaveBeenCalled();
  await manager().cleanUp();
  await enter();
  expect(await titleOf()).toBe('Welcome to the harbour');
});

it('stops when the user leaves the project, and leaves no room taken on a full disk', async () => {
  const load = vi.spyOn(ContentLoader.prototype, 'loadAsset').mockImplementation(async () => {
    TestBed.inject(StoredContext).project = { id: 'depot', name: 'Depot' };
    return new Blob(['x']);
  });
  await expect(install()).rejects.toMatchObject({ name: 'AbortError' });

  await enter();
  load.mockRestore();
  const full = new DOMException('The disk is full', 'QuotaExceededError');
  vi.spyOn(TenantDatabase.prototype, 'putAsset').mockRejectedValue(full);
  await expect(install()).rejects.toBe(full);
  const left = (await indexedDB.databases()).filter(({ name }) => name?.startsWith('content-default/'));
  expect(left).toEqual([]);
});
