/*
 * Tries the offline manager against a platform of its own and the IndexedDB of the browser. Before
 * each test the databases whose names start with content- are deleted, and admin enters the
 * project harbour. A test then publishes, installs by draining the progress of an update, and
 * reads back through PublishedContent, often with fetch rejecting so that only the device can
 * answer. Content installed over an earlier version is read after changeOver or a new call of
 * enter.
 */
import { TestBed } from '@angular/core/testing';
import { StoredContext } from '@app/core/context/stored-context';
import { ContentClient, ErrorType, MeClient, PermissionAction, PublishedContent, Query } from '@sdk';
import { losePatience } from '@sdk/testing/lose-patience';
import { html, json, noNetwork, watchFetch } from '@sdk/testing/watch-fetch';
import { deleteDB, openDB } from 'idb';
import { Observable, Subject, first, lastValueFrom, toArray } from 'rxjs';
import { OwnPlatform } from '../testing/own-platform';
import { signInAs, startContent } from '../testing/signed-in';
import { VeldraContent } from '../veldra-content';
import { LocalDbWrapper } from '../local-db/local-db-wrapper';
import { ContentInfo, ContentVersionState } from './content-info';
import { ContentLoader } from './content-loader';
import { ContentDbStore } from './content-stores';
import { createKeptProjects } from './kept-projects';
import { OfflineManager } from './offline-manager';
import { PostUpdateHook } from './post-update-hook';
import { TenantDatabase } from './tenant-database';

let platform: OwnPlatform;

const manager = () => TestBed.inject(OfflineManager);
const content = () => TestBed.inject(PublishedContent);
/**
 * Resolves once the update completes, with all its steps in order, so that at(-1) is the last one.
 * An update that fails rejects here.
 */
const install = () => lastValueFrom(manager().updateContent().pipe(toArray()));

/**
 * A second call within a test stands for a new start of the application: the databases stay, since
 * only beforeEach deletes them.
 */
async function enter(username = 'admin', hook: PostUpdateHook | null = null): Promise<void> {
  await startContent(platform, [
    { provide: PublishedContent, useExisting: VeldraContent },
    { provide: PostUpdateHook, useValue: hook },
  ]);
  if (username !== 'admin') await signInAs(username);
  // The offline flag is what keeps the content: the last test opens the same project without it,
  // and the content is removed.
  TestBed.inject(StoredContext).project = { id: 'harbour', name: 'Harbour', offline: true };
}

/**
 * The slash matters: content-default, which holds the files, and former names such as
 * content-default-harbour-7 are not counted.
 */
const listInstalled = async () =>
  (await indexedDB.databases()).flatMap(({ name }) => (name?.startsWith('content-default/') ? name : []));

/** Nothing of the platform can be reached while this runs. */
async function withoutNetwork<T>(work: () => Promise<T>): Promise<T> {
  // A TypeError is what fetch itself rejects with when it gets no answer.
  const network = vi.spyOn(window, 'fetch').mockRejectedValue(new TypeError('Failed to fetch'));
  try {
    return await work();
  } finally {
    // Also when the work fails, or the rest of the test would go on without a network.
    network.mockRestore();
  }
}

beforeEach(async () => {
  vi.spyOn(console, 'log').mockReturnValue();
  vi.spyOn(console, 'info').mockReturnValue();
  vi.spyOn(console, 'warn').mockReturnValue();
  platform = await OwnPlatform.start();
  const databases = await indexedDB.databases();
  // This comes before enter, because IndexedDB holds a deletion back while a connection to the
  // database is open.
  await Promise.all(databases.flatMap(({ name }) => (name?.startsWith('content-') ? deleteDB(name) : [])));
  await enter();
});

it('keeps a project on the device, and reads it without a network', async () => {
  const steps = await install();
  const done = steps.map((step) => step.done);
  // Progress may stand still but not go back. The comparison is by number, as a plain sort would
  // put 1000 before 200.
  expect(done).toEqual([...done].sort((a, b) => a - b));
  expect(done.at(-1)).toBe(1000);
  await manager().cleanUp();

  await withoutNetwork(async () => {
    const home = await content().getPage('welcome');
    // The same page is found by its identifier and by its id.
    expect(await content().getPage('1')).toMatchObject({ identifier: home['identifier'] });
    const [{ value: pictures }] = home['fields'] as { value: { url: string }[] }[];
    expect(pictures[0].url).toMatch(/^data:image\/svg/);
    const files = (home['fields'] as { type: string; value: { url: string }[] }[]).at(-1)!;
    // The page now shows a local address, from which the one on the platform can still be found.
    expect(manager().installed.urls.findOrigin(files.value[0].url)).toMatch(/\/assets\/3$/);
    expect(await content().getForm('incident-report', 1)).toMatchObject({ version: 1 });
    expect(await content().getCollectionItem('sites', '2')).toMatchObject({ id: 2 });
    const names = async (query: Query) =>
      (await content().queryCollection('sites', query)).map((site) => site['name']);
    expect(await names(new Query().q('ferry').limit(5))).toEqual(['Café & ferry pier']);
    expect(await content().getAssetUrl('3')).toMatch(/^blob:/);
    expect(await content().getIdentifiers()).toHaveProperty('welcome');
    expect((await content().getStructure()).nodeId).toBe('0');
    // The device lacks this page and the platform is out of reach; with a version installed, that
    // counts as not found instead of a network failure.
    await expect(content().getPage('gone')).rejects.toMatchObject({ type: ErrorType.NotFound });
  });
});

it('tells a window that comes later which version this one installs', async () => {
  const held = Promise.withResolvers<Blob>();
  // Or the lock of this installation would keep all others waiting, should this test fail.
  onTestFinished(() => held.resolve(new Blob(['x'])));
  // No file arrives until the test lets go of it, so the installation stands still halfway.
  const load = vi.spyOn(ContentLoader.prototype, 'loadAsset').mockReturnValue(held.promise);
  const installation = install();
  // Only now is the first installation sure to be at work, and the second manager sure to be the
  // later one.
  await expect.poll(() => load.mock.calls.length).toBeGreaterThan(0);
  // Built by hand, since inject would return the manager that is installing already. It stands for
  // another window.
  const later = TestBed.runInInjectionContext(() => new OfflineManager());
  // Stops at the first step that has an id, so the test need not wait for an installation that it
  // holds up itself.
  const named = later.updateContent().pipe(first(({ id }) => !!id));
  const { name } = await TestBed.inject(ContentLoader).getLatestInfo();
  expect(await lastValueFrom(named)).toMatchObject({ id: name, state: 'Installing' });
  held.resolve(new Blob(['x']));
  await installation;
});

it('lets a hook work on new content that is in use already', async () => {
  const pages: number[] = [];
  // The hook counts the pages it finds and then fails: the count shows that the content was there
  // before it ran, the failure that the content outlives it.
  const run = (db: LocalDbWrapper) =>
    new Observable<never>((progress) => {
      const count = db.count(ContentDbStore.Pages).then((found) => pages.push(found));
      void count.then(() => progress.error(new Error('Broken')));
    });
  await enter('admin', { run });
  expect((await install()).at(-1)?.done).toBe(1000);
  // Polled, because the installation does not wait for the hook and may end before the count is
  // known.
  await expect.poll(() => pages[0]).toBeGreaterThan(0);
  expect(await manager().openContentDB()).toBeDefined();
});

it('installs what is published while a hook still works on the content before', async () => {
  // The hook neither emits nor ends until the test completes this subject.
  const work = new Subject<never>();
  await enter('admin', { run: () => work });
  await install();
  await platform.publish({ pages: [{ id: 1000, identifier: 'news', fields: [] }] });
  // Started but not awaited: the hook of the first installation is still running here, and ends
  // only on the next line.
  const next = install();
  work.complete();
  await next;
  // Makes the reads that follow use the new version instead of the one opened before.
  manager().installed.changeOver();
  expect(await withoutNetwork(() => content().getPage('news'))).toMatchObject({ id: 1000 });
});

/** From the given operation on, counted over network and database, nothing works: the browser has died. */
async function dieAt(moment: number, work: () => Promise<unknown>): Promise<number> {
  let count = 0;
  const mortal = <Work extends (...args: never[]) => Promise<unknown>>(original: Work) =>
    function (this: unknown, ...args: Parameters<Work>) {
      // With a moment of 6, the first six operations run, and the seventh and all later ones
      // reject. The receiver is passed on because tx is a method that needs its wrapper.
      return ++count > moment ? Promise.reject(new TypeError('Gone')) : original.apply(this, args);
    } as Work;
  const { prototype } = LocalDbWrapper;
  // Both originals are taken before the spies replace them, or the wrapped functions would end up
  // calling themselves.
  const { tx } = prototype;
  const { fetch } = window;
  const spies = [
    vi.spyOn(window, 'fetch').mockImplementation(mortal(fetch)),
    vi.spyOn(prototype, 'tx').mockImplementation(mortal(tx)),
  ];
  // Breaking off is what is wanted here, so the failure is swallowed. What counts is the number of
  // operations tried.
  await work().catch(() => undefined);
  for (const spy of spies) spy.mockRestore();
  return count;
}

it('leaves the old version or the new one, wherever an installation breaks off', async () => {
  await install();
  const title = (version: number) => `Version ${version}`;
  const publish = async (version: number) => {
    // The fields are those of the page on the platform, so the new version still needs the files
    // that they link to.
    const { fields } = await TestBed.inject(ContentClient).getPage('welcome');
    const page = { id: 1, identifier: 'welcome', title: title(version), _title: title(version), fields };
    await platform.publish({ pages: [page] });
  };
  await publish(2);
  // Nothing fails at Infinity, so this installs version 2 and tells how many operations a whole
  // installation takes.
  const operations = await dieAt(Infinity, install);
  // Makes sure that the loop below breaks off at several places: 21 operations would give the
  // moments 1, 6, 11 and 16.
  expect(operations).toBeGreaterThan(20);

  let installed = 2;
  for (let moment = 1; moment < operations; moment += 5) {
    await publish(installed + 1);
    await dieAt(moment, install);
    // The application starts again after the breakdown, on whatever was left in the databases.
    await enter();
    await withoutNetwork(async () => {
      const { title: found } = await content().getPage('welcome');
      // Either version will do, as the installation may have broken off before or after the new
      // one took over. The forms must be there too, which a half-filled database could lack.
      expect([title(installed), title(installed + 1)]).toContain(found);
      expect(await content().queryForms()).not.toHaveLength(0);
    });
    await manager().cleanUp();
    // The remains must not stand in the way of the next attempt, which has to bring the new
    // version in whole.
    await install();
    manager().installed.changeOver();
    installed++;
    expect((await withoutNetwork(() => content().getPage('welcome')))['title']).toBe(title(installed));
  }
  await manager().cleanUp();
  // However many installations broke off, a single content database is left after cleaning up.
  expect(await listInstalled()).toHaveLength(1);
});

it('installs without what is gone or forbidden, but not without what a busy platform owes', async () => {
  const structure = '/v0/projects/harbour/structure';
  // A busy platform still owes its answer, so the installation fails as a whole and leaves nothing
  // that could be opened.
  await platform.failWhile(structure, { status: 503 }, () => expect(install()).rejects.toThrow());
  expect(await manager().openContentDB()).toBeUndefined();
  await platform.cause('/assets/1', { status: 404, times: 99 });
  // A refusal is final: the installation goes on without the tables, and without the file that is
  // gone.
  await platform.failWhile('/v0/projects/harbour/tables', { status: 403 }, install);
  expect(await manager().openContentDB()).toBeDefined();
});

it('installs all that is whole beside what an author has not finished', async () => {
  // It has neither an id nor an identifier, hence nothing to be stored under.
  const unfinished = { label: 'New' } as never;
  const [forms, tables, sites] = [
    await content().queryForms(),
    await content().queryTables(),
    await content().queryCollection('sites'),
  ];
  // The unfinished one comes first in each list, so that those behind it would be missing if it
  // stopped the work.
  vi.spyOn(ContentClient.prototype, 'queryForms').mockResolvedValue([unfinished, ...forms]);
  vi.spyOn(ContentClient.prototype, 'queryTables').mockResolvedValue([unfinished, ...tables]);
  vi.spyOn(ContentClient.prototype, 'queryCollection').mockResolvedValue([unfinished, ...sites]);
  expect((await install()).at(-1)?.done).toBe(1000);
  await withoutNetwork(async () => {
    expect(await content().getTable('inspection-table')).toBeDefined();
    expect(await content().getCollectionItem('sites', '2')).toMatchObject({ id: 2 });
  });
});

it('takes no collection whose items the user may not list for an empty one', async () => {
  const items = '/v0/projects/harbour/collections/sites';
  await platform.failWhile(items, { status: 403 }, async () => {
    await install();
    // The read goes on to the platform, whose refusal is passed on as it is. An empty list would
    // tell the user that there are no sites.
    await expect(content().queryCollection('sites')).rejects.toMatchObject({ type: ErrorType.Forbidden });
  });
});

it('keeps long lists whole, and asks the platform for what has been published since', async () => {
  const pages = Array.from({ length: 120 }, (_, id) => ({ id, identifier: `page-${id}`, fields: [] }));
  await platform.publish({ pages });
  await install();
  expect(await withoutNetwork(() => content().queryPages())).toHaveLength(120);
  await platform.publish({ pages: [{ id: 1000, identifier: 'news', fields: [] }] });
  // Nothing was installed since the second publication, so the device lacks this page and the
  // answer comes from the platform.
  expect(await content().getPage('news')).toMatchObject({ id: 1000 });
});

it('asks for the versions of a form only when there is a new one', async () => {
  await install();
  // This makes a new version in which no form has changed, so the next installation has work to do
  // but no form versions to ask for.
  await platform.publish({ pages: [] });
  // Watching starts after the first installation, whose requests must not count.
  const { requests } = watchFetch();
  await install();
  expect(requests.filter(({ url }) => url.endsWith('/forms/incident-report/versions'))).toEqual([]);
  manager().installed.changeOver();
  // The new version must hold the form all the same, though its versions were not asked for again.
  const form = await withoutNetwork(() => content().getForm('incident-report', 1));
  expect(form).toMatchObject({ version: 1 });
});

it('takes neither an empty database nor a preview for the published project', async () => {
  await install();
  const [name] = await listInstalled();
  manager().installed.changeOver();
  await deleteDB(name);
  // IndexedDB creates a database when one is opened that does not exist. Such an empty one must
  // neither pass for content nor stay behind.
  expect(await manager().openContentDB()).toBeUndefined();
  expect(await listInstalled()).toEqual([]);

  const context = TestBed.inject(StoredContext);
  context.preview = true;
  await install();
  expect(await manager().openContentDB()).toMatchObject({ preview: 1 });
  context.preview = false;
  manager().installed.changeOver();
  // The preview is still on the device, but does not serve once the published project is wanted.
  expect(await manager().openContentDB()).toBeUndefined();
  await expect(withoutNetwork(install)).rejects.toThrow();
  // Here the platform itself names a preview as the latest version, which is not installed for the
  // published project either.
  const preview = { name: '9-preview-1', version: 9, preview: 1 };
  vi.spyOn(ContentClient.prototype, 'getLatestVersion').mockResolvedValue(preview);
  await expect(install()).rejects.toThrow('No existing or installable content!');
});

const getPictureUrl = async () => {
  const { fields } = await content().getPage('welcome');
  const [{ value: pictures }] = fields as { value: { url: string }[] }[];
  return pictures[0].url;
};

/** Of the files that the content links to. */
const isFile = ({ url }: Request) => new URL(url).pathname.startsWith('/assets/');

it('shows a small square where the platform had a picture no more', async () => {
  watchFetch((request, send) => (isFile(request) ? html(404) : send()));
  await install();
  // The picture of the platform is an SVG, so a PNG can only be the square.
  expect(await getPictureUrl()).toMatch(/^data:image\/png/);
});

it.each<[string, () => Response | Promise<Response>]>([
  ['a dead host', noNetwork],
  ['an error', () => json({}, 500)],
  ['a web page', html],
])('installs without the files in whose place is %s, and asks again for them', async (_, answer) => {
  const broken = watchFetch((request, send) => (isFile(request) ? answer() : send()));
  await install();
  // The page still links to the platform, as the device has no file to put there.
  expect(await getPictureUrl()).toMatch(/^http/);
  // From here on the files can be had again, and asking once more must bring them onto the device.
  broken.stop();
  await manager().fetchLeftOut();
  expect(await getPictureUrl()).toMatch(/^data:image\/svg/);
});

it('leaves out no file because others of its host are gone, or the line is weak', async () => {
  losePatience(100, 'blocking');
  watchFetch(async (request, send) => {
    // Some hosts hang up on who asks only whether they are there.
    if (request.method === 'HEAD') return noNetwork();
    // Requests in no-cors mode get through, which shows that the host is there although its files
    // fail.
    if (!isFile(request) || request.mode === 'no-cors') return send();
    // Storages say so without leave for other sites, which looks like no answer.
    if (!request.url.endsWith('/8')) return noNetwork();
    // File 8 comes late but does come, and must not be given up because its neighbours fail.
    await new Promise((resolve) => setTimeout(resolve, 300));
    return send();
  });
  await install();
  const leftOut = [...(await manager().installed.tenant.listLeftOut()).keys()];
  expect(leftOut).toContain('1');
  expect(leftOut).not.toContain('8');
});

it('asks a host that does not answer for one file alone', async () => {
  watchFetch((request, send) => (isFile(request) ? noNetwork() : send()));
  await install();
  const { requests } = watchFetch();
  await manager().fetchLeftOut();
  // Distinct addresses are counted, so asking for the same file more than once is allowed. The
  // silence of the host must spare it the requests for the others.
  expect(new Set(requests.filter(isFile).map(({ url }) => url)).size).toBe(1);
});

it('asks a host that lets nobody keep its files for a few of them at each start', async () => {
  const files = Array.from({ length: 100 }, (_, id) => ({ id, url: `https://files.test/${id}` }));
  const { tenant } = manager().installed;
  // An empty blob notes the file as left out, which gives fetchLeftOut a hundred files of one host
  // to ask for.
  for (const file of files) await tenant.putAsset(String(file.id), new Blob(), file);
  const { requests } = watchFetch((request, send) => {
    if (!request.url.startsWith('https://files.test/')) return send();
    // The host is in reach, yet refuses each file to a page of another site. Unlike a silent host,
    // it is therefore asked for more than one.
    return request.mode === 'no-cors' ? new Response() : noNetwork();
  });
  const asked = () => new Set(requests.flatMap(({ method, url }) => (method === 'GET' ? url : [])));
  await manager().fetchLeftOut();
  const first = asked().size;
  // A host is left alone after 20 failures in a row, so far fewer than the 100 files are asked
  // for.
  expect(first).toBeLessThan(50);
  await manager().fetchLeftOut();
  // The files are shuffled anew at each start. Drawing the same few out of 100 twice is next to
  // impossible, so new addresses join the set.
  expect(asked().size).toBeGreaterThan(first);
});

it('holds nobody up for long because of a host that swallows everything', async () => {
  losePatience(50, 'blocking');
  // This promise never settles, so the installation can end only by giving up on the files by
  // itself.
  watchFetch((request, send) => (isFile(request) ? new Promise(() => undefined) : send()));
  expect((await install()).at(-1)?.done).toBe(1000);
});

it('installs nothing while the platform is as far away as the files', async () => {
  let isAway = false;
  watchFetch((request, send) => {
    // Once the first file is asked for, this stays true and the platform fails as well. With the
    // platform still answering, the same dead files would merely be left out.
    isAway ||= isFile(request);
    return isAway ? noNetwork() : send();
  });
  await expect(install()).rejects.toThrow();
  expect(await manager().openContentDB()).toBeUndefined();
});

it('keeps a web page only where one is meant', async () => {
  // Each request succeeds with a web page, as when a login or error page comes in place of a file.
  watchFetch(() => html());
  const load = (name: string, title?: string) =>
    TestBed.inject(ContentLoader).loadAsset({ id: 1, url: `https://files.test/${name}`, title });
  // Only the path tells what is meant: it ends in .pdf, and the .html in the query does not count.
  await expect(load('plan.pdf?page.html')).rejects.toThrow();
  expect((await load('rules.html'))?.size).toBeGreaterThan(0);
  // The address has no ending here, so the title tells that a web page is meant.
  expect((await load('7', 'rules.html'))?.size).toBeGreaterThan(0);
});

it.each(['text/html', 'text/xsl', 'text/plain, text/html'])(
  'opens a stored file of %s without the scripts in it',
  async (type) => {
    await manager().installed.tenant.putAsset('page', new Blob(['<script>'], { type }), { id: 'page' });
    // Fetching the blob address gives the type that a browser would go by on opening it. It does
    // not render application/octet-stream as a page, so no script runs.
    const opened = await (await fetch(await content().getAssetUrl('page'))).blob();
    expect(opened.type).toBe('application/octet-stream');
  },
);

it('knows what it holds also before a project is open', async () => {
  await install();
  // Without a current project, the answer has to come from what is noted on the device.
  TestBed.inject(StoredContext).project = null;
  expect(await manager().holds('harbour')).toBe(true);
  expect(await manager().holds('depot')).toBe(false);
});

it('keeps the content of each user apart, and fetches no file again', async () => {
  const titleOf = () => withoutNetwork(async () => (await content().getPage('welcome'))['title']);
  await install();
  // This spy only counts: without an implementation of its own, it passes calls on to the loader.
  const files = vi.spyOn(ContentLoader.prototype, 'loadAsset');
  // Published between the two users, so that admin has the old version on the device and inspector
  // gets the new one.
  await platform.publish({
    pages: [{ id: 1, identifier: 'welcome', title: 'New', _title: 'New', fields: [] }],
  });
  await enter('inspector');
  // What admin has installed is not opened for another user.
  expect(await manager().openContentDB()).toBeUndefined();
  await install();
  expect(await titleOf()).toBe('New');
  // The files are shared between the users, so the second installation finds those it needs on the
  // device.
  expect(files).not.toHaveBeenCalled();
  await manager().cleanUp();
  await enter();
  // Cleaning up as inspector has left the content of admin alone, still in its old version.
  expect(await titleOf()).toBe('Welcome to the harbour');
});

it('deletes nothing that is in use, whatever has been noted of it', async () => {
  await install();
  const { tenant } = manager().installed;
  const info = (await manager().openContentDB())!;
  // The version in use is marked for deletion, as a window with an outdated view of things might
  // do.
  await tenant.note(info, ContentVersionState.Delete);
  manager().installed.changeOver();
  await manager().cleanUp();
  expect(await manager().openContentDB()).toBeDefined();
  // IndexedDB refuses to open a database with a lower version than it has, so version 2 no longer
  // gets in.
  await expect(openDB('content-default', 2), 'for a window of an earlier release').rejects.toThrow();
});

it('keeps the files that an earlier release has stored', async () => {
  const { tenant } = manager().installed;
  // An open connection would hold up the deletion on the next line.
  tenant.close();
  await deleteDB('content-default');
  const former = await openDB('content-default', 2, {
    upgrade: (database) => {
      for (const store of ['assets', 'projects', 'versions']) database.createObjectStore(store);
    },
  });
  // The former release kept the type and the bytes in a plain object. The key must survive the
  // upgrade, or the file would be fetched again.
  await former.put('assets', { type: '', data: new ArrayBuffer(1) }, '7');
  former.close();
  expect(await tenant.listAssets()).toEqual(new Set(['7']));
});

it('makes room for itself where the former application has kept content, but touches no queue', async () => {
  const queue = 'KnOfflineForms-default-harbour-1';
  const [tenantDb, projectDb] = ['content-default', 'content-default-harbour-7'];
  manager().installed.tenant.close();
  await deleteDB(tenantDb);
  const former = await openDB(tenantDb, 1, {
    upgrade: (database) => {
      database.createObjectStore('assets');
      // Entries of this store carry their key inside them. IndexedDB cannot change that for an
      // existing store, so it can't simply be used on.
      database.createObjectStore('projects', { keyPath: 'projectId' });
      database.createObjectStore('versions');
    },
  });
  await former.put('projects', { tenant: 'default', projectId: 'harbour', name: '7', version: 7 });
  former.close();
  // Opening and closing is enough to create both databases, which stay empty.
  for (const name of [projectDb, queue]) (await openDB(name, 3)).close();
  await install();
  expect(await manager().openContentDB()).toBeDefined();
  const names = async () => (await indexedDB.databases()).map(({ name }) => name);
  // Polled, since the former database may go only after the installation has ended.
  await expect.poll(names).not.toContain(projectDb);
  expect(await names()).toContain(queue);
  // The name does not start with content-, so beforeEach would leave this one to the tests that
  // follow.
  await deleteDB(queue);
});

it('installs anew what lies there in a former shape, and reads that meanwhile', async () => {
  await install();
  const loader = TestBed.inject(ContentLoader);
  const { getLatestInfo } = loader;
  // The version stays the same and only the shape differs from what the first installation has
  // noted.
  vi.spyOn(loader, 'getLatestInfo').mockImplementation(async () => ({
    ...(await getLatestInfo.call(loader)),
    shape: 3,
  }));
  // Content in the former shape can still be opened while its replacement is not there yet.
  expect(await manager().openContentDB()).toBeDefined();
  expect((await install()).at(-1)).toMatchObject({ state: 'Installing', done: 1000 });
  manager().installed.changeOver();
  expect(await manager().openContentDB()).toMatchObject({ shape: 3 });
  // Version and shape both match now, so nothing is left to do.
  expect((await install()).at(-1)).toMatchObject({ state: 'Unneeded' });
});

it('replaces content that is there without a version', async () => {
  const loader = TestBed.inject(ContentLoader);
  const latest = await loader.getLatestInfo();
  const nameless = { ...latest, name: undefined, version: undefined } as unknown as ContentInfo;
  // Only the first call gets the nameless info; the second installation sees the real one and must
  // not take the two for the same.
  vi.spyOn(loader, 'getLatestInfo').mockResolvedValueOnce(nameless);
  await install();
  expect(await manager().openContentDB()).toMatchObject({ name: undefined });
  await install();
  manager().installed.changeOver();
  expect(await manager().openContentDB()).toMatchObject({ name: latest.name });
});

it('stops when the user leaves the project, and leaves no room taken on a full disk', async () => {
  const load = vi.spyOn(ContentLoader.prototype, 'loadAsset').mockImplementation(async () => {
    // The user changes the project while a file is loading. The blob is still returned, so it is
    // the change that stops the installation, not a failed file.
    TestBed.inject(StoredContext).project = { id: 'depot', name: 'Depot' };
    return new Blob(['x']);
  });
  await expect(install()).rejects.toMatchObject({ name: 'AbortError' });

  await enter();
  load.mockRestore();
  const full = new DOMException('The disk is full', 'QuotaExceededError');
  vi.spyOn(TenantDatabase.prototype, 'putAsset').mockRejectedValue(full);
  // The very same error must come out, so that the caller can tell a full disk from other
  // failures.
  await expect(install()).rejects.toBe(full);
  // The database begun for this version is deleted again, or it would take up room that the disk
  // does not have.
  expect(await listInstalled()).toEqual([]);
});

it('reads a collection in its published order, and each item', async () => {
  const [definition, sites] = await Promise.all([
    content().getCollectionDefinition('sites'),
    content().queryCollection('sites'),
  ]);
  // Reversed, because the order of the ids would hide whether the published order is kept.
  await platform.publish({ collections: [{ definition, items: sites.toReversed() }] });
  await install();
  await withoutNetwork(async () => {
    const ids = (await content().queryCollection('sites')).map(({ id }) => id);
    expect(ids).toEqual([3, 2, 1]);
    // One item after skipping one: of 3, 2, 1 that is 2.
    expect(await content().queryCollection('sites', new Query().limit(1, 1))).toMatchObject([{ id: 2 }]);
    // The id is a number here and a text in other tests; both must find the item.
    expect(await content().getCollectionItem('sites', 3)).toMatchObject({ id: 3 });
  });
});

it('follows the rights of the user in the project, whatever their order and what else is allowed', async () => {
  await install();
  const granted = await TestBed.inject(MeClient).getPermissions();
  const ask = vi.spyOn(MeClient.prototype, 'getPermissions');
  const read = (...path: string[]) => ({ path, actions: [{ name: PermissionAction.Read }] });
  // Rights in another project and a different order change nothing for harbour, so the content
  // stays as it is.
  ask.mockResolvedValue([read('projects', 'depot', '*'), ...granted.toReversed()]);
  expect((await install()).at(-1)).toMatchObject({ state: 'Unneeded' });
  // The user may now read less of this project, so the same version has to be installed again
  // under the new rights.
  ask.mockResolvedValue([read('projects', 'harbour', 'pages', '?')]);
  await manager().openContentDB();
  // No update is announced, as nothing new was published, although an installation would have work
  // to do.
  expect(await manager().updateAvailable(), 'the same version').toBeUndefined();
  expect((await install()).at(-1)).toMatchObject({ state: 'Installing', done: 1000 });
  // The one before serves until the screens have gone over to it.
  expect(await manager().openContentDB()).toBeDefined();
  await manager().cleanUp();
  expect(await listInstalled()).toHaveLength(1);
});

it('gives the room back of a project that is read from the platform again', async () => {
  await install();
  const kept = TestBed.runInInjectionContext(createKeptProjects);
  await kept.remove();
  // The project is still marked offline, so its content stays.
  expect(await listInstalled()).toHaveLength(1);
  // The same project without the flag: it is read from the platform from now on.
  TestBed.inject(StoredContext).project = { id: 'harbour', name: 'Harbour' };
  await kept.remove();
  expect(await listInstalled()).toEqual([]);
  expect(await manager().holds('harbour')).toBe(false);
  // No other project needs the files, so they go along with the content.
  expect(await manager().installed.tenant.listAssets()).toEqual(new Set());
});
