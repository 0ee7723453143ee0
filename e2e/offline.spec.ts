/*
 * Checks what the service worker keeps in the browser, and when an answer from the network counts
 * for more. Each test has a server of its own over a temporary copy of the build, and relative
 * addresses lead to it. Most visit until one version is kept, change the deployment, and start the
 * application again. A change either rewrites files in the copy or sets a variable that the
 * server's callbacks read. Going offline closes the server for good, so it has to come after the
 * last change.
 */
import { execFileSync } from 'node:child_process';
import { appendFile, cp, mkdtemp, readFile, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Page, Route } from '@playwright/test';
import { serveApp, type Environment, type GatewayAnswer } from './app-server.ts';
import { connectTo } from './connect.ts';
import { rememberSignIn } from './earlier-visit.ts';
import { loginScreen } from './screens/sign-in.ts';
import { expect, test as base } from './test.ts';

/**
 * The handle through which a test changes what its server delivers while the browser keeps what it
 * has.
 */
interface Deployment {
  url: string;
  /** Publishes another version. */
  update(): Promise<void>;
  /** Publishes one whose service worker is not there yet. */
  release(): Promise<void>;
  /** Changes the settings of the same build. */
  configure(): void;
  /** Publishes settings that nobody can read, and takes them back. */
  misconfigure(): Promise<() => Promise<void>>;
  /** Keeps the settings beside the start page. */
  separate(version: string): Promise<void>;
  /** From now on a gateway answers in the place of the start page, or doesn't any more. */
  guardBy(answer?: GatewayAnswer): void;
  /** Serves the same build in a folder, with settings of its own. */
  copyTo(name: string): Promise<void>;
  /** The start page answers in the place of this file. */
  lose(file: string): Promise<void>;
  /** Routes stand in the path from now on. */
  dropHash(): void;
  /** Puts a page that asks for patience in the place of the start page. */
  maintain(): Promise<void>;
  /**
   * A test that has disconnected has called this already, and the fixture closes the server once
   * more at the end.
   */
  close(): Promise<void>;
}

/** An application server for the one test, which can go away. */
const test = base.extend<{ deployment: Deployment }>({
  deployment: async ({ platform }, use) => {
    const folder = await mkdtemp(join(tmpdir(), 'veldra-'));
    await cp('dist/browser', folder, { recursive: true });
    // This and the next two variables are the state that the methods below change and the server's
    // callbacks read.
    let version = '1.0.0';
    let gateway: GatewayAnswer | undefined;
    let useHashUrls = true;
    const connect = connectTo(platform.url);
    const startPage = await readFile(join(folder, 'index.html'), 'utf8');
    // [^] matches line breaks, too. The first value is the whole element, for replacing it; the
    // second is the JSON within. A build without this element fails here.
    const [block, settings] = /<template id="env">([^]*?)<\/template>/.exec(startPage)!;
    const app = await serveApp({
      folder,
      platformUrl: platform.url,
      // A function and not the value, because guardBy sets the variable after the server has
      // started.
      gateway: () => gateway,
      // The assignment comes last, so version and useHashUrls win over whatever connect has set.
      fillIn: (environment) => {
        connect(environment);
        Object.assign(environment, { version, useHashUrls });
      },
    });
    await use({
      url: app.url,
      async update() {
        version = '2.0.0';
        // The comment changes the bytes of the picture but not its looks, so the folder differs
        // from the one that browsers have kept.
        await appendFile(join(folder, 'assets/svg/product-logo.svg'), '<!-- new -->');
        // Has to run after the change, as it can take in only what the folder holds by then.
        execFileSync('node', ['scripts/service-worker.mjs', folder]);
      },
      async release() {
        version = '2.0.0';
        const [main] = /main-[\w-]+\.js/.exec(startPage)!;
        const next = 'main-00newer.js';
        // The new entry file does nothing but import the old one, so the application is the same
        // under another name.
        await writeFile(join(folder, next), `import './${main}';`);
        // The digests belong to the old files: under a changed name an old digest would make the
        // browser refuse the new file.
        const digests = /<script type="importmap".*?<\/script>| integrity=".*?"/g;
        await writeFile(join(folder, 'index.html'), startPage.replace(digests, '').replaceAll(main, next));
      },
      // Touches no file: the new version appears only in the settings that the server fills in.
      configure: () => (version = '1.0.1'),
      async misconfigure() {
        const page = join(folder, 'index.html');
        // A name without a value is no valid JSON. The function returned writes the whole original
        // page, so it would also undo a release.
        await writeFile(page, startPage.replace(block, '<template hidden id="env">{ "env" }</template>'));
        return () => writeFile(page, startPage);
      },
      // The parameter hides the outer variable. The version is written into the file, so a later
      // update(), which sets only the outer one, leaves it as it is.
      async separate(version) {
        const environment = JSON.parse(settings) as Environment;
        connect(environment);
        await writeFile(join(folder, 'environment.json'), JSON.stringify({ ...environment, version }));
        await writeFile(join(folder, 'index.html'), startPage.replace(block, ''));
      },
      async copyTo(name) {
        await cp('dist/browser', join(folder, name), { recursive: true });
        // For "test" the settings name that environment, and the base becomes "/test/", so
        // relative addresses stay inside the folder.
        const settings = startPage.replace('"env": "localhost"', `"env": "${name}"`);
        const page = settings.replace('<base href="/"', `<base href="/${name}/"`);
        await writeFile(join(folder, name, 'index.html'), page);
      },
      guardBy: (answer) => (gateway = answer),
      lose: (file) => rm(join(folder, file)),
      dropHash: () => (useHashUrls = false),
      maintain: () => writeFile(join(folder, 'index.html'), '<!doctype html><h1>Back at noon</h1>'),
      close: () => app.close(),
    });
    await app.close();
    await rm(folder, { recursive: true });
  },
  // Since the page takes its base address from here, a test has its own server even if it never
  // names the deployment.
  baseURL: ({ deployment }, use) => use(deployment.url),
});

/** Neither the application nor the platform can be reached. */
async function disconnect(page: Page, deployment: Deployment): Promise<void> {
  await page.context().setOffline(true);
  await deployment.close();
}

/** So many versions of the application are kept in the browser, the latest of them in charge. */
const keptVersions = (page: Page) =>
  page.evaluate(async () => {
    // Yields 0 as long as there is no registration, another worker is installing, or the active
    // one does not control this page yet. Callers therefore poll.
    const registration = await navigator.serviceWorker.getRegistration();
    const isSettled =
      registration?.active === navigator.serviceWorker.controller && !registration?.installing;
    // Counts the caches of the origin: 1 after a first visit, 2 once an update stands beside the
    // version before it.
    return isSettled && registration?.active?.state === 'activated' ? (await caches.keys()).length : 0;
  });

/** The hosts of everything that the service worker has kept. */
const keptHosts = (page: Page) =>
  page.evaluate(async () => {
    const versions = await Promise.all((await caches.keys()).map((name) => caches.open(name)));
    const requests = (await Promise.all(versions.map((version) => version.keys()))).flat();
    return [...new Set(requests.map(({ url }) => new URL(url).origin))];
  });

/** From then on the browser starts the application by itself. */
async function visitUntilKept(page: Page): Promise<void> {
  await page.goto('/');
  // The worker installs after the page has loaded, so the end of goto says nothing about what is
  // kept.
  await expect.poll(() => keptVersions(page), { timeout: 60_000 }).toBe(1);
}

const html = { 'content-type': 'text/html' };

test.use({ serviceWorkers: 'allow' });
test.beforeEach(({ platform }) => platform.reset());

test('without a network the user stands in the project again, and opens what nobody has opened yet', async ({
  page,
  platform,
  deployment,
}) => {
  await rememberSignIn(page, platform.url);
  await visitUntilKept(page);
  // With the worker in charge, what the platform answers stays between it and the user.
  await page.reload();
  await expect(page.getByRole('heading', { name: 'Harbour Bridge', level: 1 })).toBeVisible();
  // Must be the deployment alone: an answer of the platform in a cache would add a second origin.
  expect(await keptHosts(page)).toEqual([deployment.url]);
  await disconnect(page, deployment);
  await page.reload();
  await expect(page.getByRole('heading', { name: 'Harbour Bridge', level: 1 })).toBeVisible();
  await page.getByRole('button', { name: 'Menu' }).click();
  await expect(page.getByRole('link', { name: 'Tide tables' })).toBeVisible();
  await page.keyboard.press('Escape');
  await page.getByRole('button', { name: 'Settings' }).click();
  await page.getByRole('button', { name: 'Select Language' }).click();
  await expect(page.getByRole('dialog', { name: 'Select Language' })).toBeVisible();
});

test('files that the browser threw away are there again after the next start', async ({
  page,
  deployment,
}) => {
  const signIn = page.getByRole('button', { name: 'Sign in with Username' });
  await visitUntilKept(page);
  // Empties the caches but leaves the worker registered, so that it has to manage the reload with
  // nothing in store.
  await page.evaluate(async () => {
    for (const name of await caches.keys()) await caches.delete(name);
  });
  await page.reload();
  // Looks through all caches, whatever their names.
  const isStartPageKept = () => page.evaluate(async () => !!(await caches.match('/')));
  await expect.poll(isStartPageKept, { timeout: 20_000 }).toBe(true);
  await disconnect(page, deployment);
  await page.reload();
  // A picture that could not be loaded keeps its alternative text but has a width of 0.
  await expect(page.getByAltText('Korvane', { exact: true })).not.toHaveJSProperty('naturalWidth', 0);
  await signIn.click();
  await expect(page.getByLabel('Username')).toBeVisible();
});

test('another deployment in a folder keeps to its place', async ({ page, deployment }) => {
  const expectTitle = (prefix: string) => expect(page).toHaveTitle(new RegExp(`^${prefix}`));
  await deployment.copyTo('test');
  await visitUntilKept(page);
  await page.goto('/test/');
  await expectTitle('TEST');
  await page.reload();
  await expectTitle('TEST');
  // The second start would show it if the first had stored a page of the other deployment.
  for (let start = 0; start < 2; start++) {
    await page.goto('/');
    await expectTitle('LOCALHOST');
  }
});

test('what the platform sends opens as it is, and a file of a colleague does not run', async ({
  page,
  platform,
}) => {
  await visitUntilKept(page);
  // The fault is registered under the path as the platform sees it: "/plans/..%2fv0/assets/1"
  // becomes "/v0/assets/1". The browser asks for the address as written.
  const open = async (path: string, status: number, body: string, contentType = 'text/html') => {
    platform.state.faults.add({ path: path.replace(/.*%2f/, '/'), status, body, contentType });
    await page.goto(path);
  };
  const file = '/v0/projects/harbour/form-data/_files/1';
  // If it ran, it would replace the text of the page, so a visible "The plan" proves that it did
  // not.
  const script = "<script>document.body.textContent = localStorage.length + ' tokens'</script>";
  // The namespace lets the browser show it as a page even where the type makes it XML.
  const drawing = `<html xmlns="http://www.w3.org/1999/xhtml"><body>The plan${script}</body></html>`;
  // Different ways to have the content shown as a page: other spellings of type and path, a list
  // of types, of which the last counts, and an unknown type, for which the browser looks at the
  // content.
  for (const [path, type] of [
    [file, 'text/html'],
    [file.replace('_', '%5F'), 'Text/HTML'],
    ['/v0/assets/1', 'text/xsl'],
    ['/plans/..%2fv0/assets/1', 'text/html'],
    ['/oauth/..%2fv0/assets/1', 'text/html'],
    [file, 'text/plain, text/html'],
    [file, 'unknown/unknown'],
  ]) {
    await open(path, 200, drawing, type);
    await expect(page.getByText('The plan')).toBeVisible();
  }
  await open(file, 503, 'Too busy');
  await expect(page.getByText('Too busy')).toBeVisible();
});

for (const [name, isRoute] of [
  ['a page of somebody else opens as it is, also out of order', false],
  ['without "#" every route opens the application, also where a gateway is out of order', true],
] as const) {
  test(name, async ({ page, platform, deployment }) => {
    // Before the first visit, so that the application starts with these settings.
    if (isRoute) deployment.dropHash();
    await visitUntilKept(page);
    platform.state.faults.add({ path: '/wiki', status: 503, body: 'Too busy', contentType: 'text/html' });
    await page.goto('/wiki/start');
    // The same fault waits in both cases. As a route, the address must bring up the application
    // and never show that answer.
    await expect(isRoute ? loginScreen(page).withUsername : page.getByText('Too busy')).toBeVisible();
  });
}

test('what a gateway puts in the place of a picture is not kept, and all else is', async ({
  page,
  deployment,
}) => {
  const logo = 'assets/svg/product-logo.svg';
  // Gone before the first visit, so the worker meets the false picture while it installs. One such
  // file must not keep the others out.
  await deployment.lose(logo);
  await visitUntilKept(page);
  const isKept = (file: string) => page.evaluate(async (file) => !!(await caches.match(file)), file);
  expect([await isKept(logo), await isKept('assets/i18n/en.json')]).toEqual([false, true]);
});

test('a maintenance page keeps nobody from the application that is there', async ({ page, deployment }) => {
  await visitUntilKept(page);
  await deployment.maintain();
  await page.reload();
  await expect(page.getByRole('button', { name: 'Sign in with Username' })).toBeVisible();
});

test('new settings of a deployment count at once, though the start page of the last visit opens', async ({
  page,
  context,
  deployment,
}) => {
  await visitUntilKept(page);
  deployment.configure();
  // A second page of the same context shares the worker and its caches with the first.
  const next = await context.newPage();
  let starts = 0;
  next.on('domcontentloaded', () => starts++);
  await next.goto('/');
  await expect(next.getByText('1.0.1', { exact: true })).toBeVisible();
  // One start with the page that was kept, and another because the settings had changed. More
  // would mean that it keeps restarting.
  expect(starts).toBe(2);
});

test('a slip in the settings that has been mended keeps nobody from the next start', async ({
  page,
  deployment,
}) => {
  const signIn = page.getByRole('button', { name: 'Sign in with Username' });
  await visitUntilKept(page);
  const mend = await deployment.misconfigure();
  await page.reload();
  await expect(signIn).toBeHidden();
  await mend();
  await page.goto('/');
  await expect(signIn).toBeVisible();
});

test('settings beside the start page are there without a network after the first visit', async ({
  page,
  deployment,
}) => {
  await deployment.separate('1.0.0');
  await visitUntilKept(page);
  await disconnect(page, deployment);
  await page.reload();
  await expect(page.getByText('1.0.0', { exact: true })).toBeVisible();
});

test('settings beside the start page that a weak network loses at the first visit come late', async ({
  page,
  deployment,
}) => {
  await deployment.separate('1.0.0');
  // Three ways to lose the file: no connection, an error status, and a page in place of JSON with
  // a status of success.
  const lost = [undefined, { status: 503, body: '{}' }, { body: '<h1>Sign in</h1>' }];
  // Playwright asks the route added last first, so adding them in reverse makes them act in the
  // order of the list. Each acts once, and the fourth request reaches the server.
  for (const answer of lost.toReversed()) {
    const lose = (route: Route) => (answer ? route.fulfill(answer) : route.abort());
    await page.route('**/environment.json', lose, { times: 1 });
  }
  await page.goto('/');
  await expect(page.getByText('1.0.0', { exact: true })).toBeVisible();
});

test('settings beside the start page count at once, too, and outlive a new version', async ({
  page,
  context,
  deployment,
}) => {
  await deployment.separate('1.0.0');
  await visitUntilKept(page);
  await page.reload();
  await deployment.separate('1.0.1');
  const next = await context.newPage();
  await next.goto('/');
  await expect(next.getByText('1.0.1', { exact: true })).toBeVisible();

  await deployment.update();
  // Makes the browser look for a new worker now and not at some later navigation.
  await next.evaluate(async () => (await navigator.serviceWorker.getRegistration())?.update());
  // Both versions must be there before the server goes, or the last start would only test the old
  // one.
  await expect.poll(() => keptVersions(next), { timeout: 20_000 }).toBe(2);
  await disconnect(next, deployment);
  await next.goto('/');
  // Still 1.0.1 and not 2.0.0, since the update did not touch the file with the settings.
  await expect(next.getByText('1.0.1', { exact: true })).toBeVisible();
});

// A redirect, a password field under a status of success, and a refusal by status: each has to be
// told from an ordinary start page.
for (const [name, answer] of [
  ['elsewhere', { status: 302, headers: { location: '/wiki/sign-in' } }],
  ['with an own form', { status: 200, headers: html, body: '<h1>Company</h1><input type="password">' }],
  ['by a status', { status: 401, headers: html, body: '<h1>Company</h1>' }],
] as const) {
  test(`a company that asks for a sign-in ${name} does so in place of the application that is there`, async ({
    page,
    deployment,
    platform,
  }) => {
    const body = '<h1>Company</h1>';
    // Only the redirect leads to this page; the other two answers bring their own heading. It may
    // be asked for more than once, hence the 9.
    platform.state.faults.add({ path: '/wiki', times: 9, status: 200, body, contentType: 'text/html' });
    await visitUntilKept(page);
    deployment.guardBy(answer);
    await page.goto('/');
    await expect(page.getByRole('heading', { name: 'Company' })).toBeVisible();
    // Without an argument the gateway is gone, and the start page answers again.
    deployment.guardBy();
    await page.goto('/');
    await expect(page.getByRole('button', { name: 'Sign in with Username' })).toBeVisible();
  });
}

test('nobody who has seen a new version falls back before the browser has it', async ({
  page,
  deployment,
}) => {
  // Matches 1.0.0 as well as 2.0.0, so a fall back shows as a wrong text and not as a missing
  // element.
  const version = page.getByText(/^\d\.0\.0$/);
  await visitUntilKept(page);
  // The worker in the browser still holds only the old version, so each later start could bring
  // that back.
  await deployment.release();
  await page.reload();
  await expect(version).toHaveText('2.0.0');
  for (let start = 0; start < 2; start++) {
    await page.goto('/');
    await expect(version).toHaveText('2.0.0');
  }
});

test('a new version that a full disk has no room for comes from the network', async ({
  page,
  context,
  deployment,
}) => {
  await visitUntilKept(page);
  const browser = await context.newCDPSession(page);
  const { usage } = await browser.send('Storage.getUsageAndQuota', { origin: deployment.url });
  // Leaves a million bytes beyond what is in use now, too little for a second copy of the
  // application.
  const quota = { origin: deployment.url, quotaSize: usage + 1_000_000 };
  await browser.send('Storage.overrideQuotaForOrigin', quota);
  await deployment.release();
  // After release(), so that the script finds the new entry file and the new start page in the
  // folder.
  await deployment.update();
  // Repeats the whole visit until the new version shows; the 3 seconds end one attempt so that the
  // next can begin.
  await expect(async () => {
    await page.goto('/');
    await expect(page.getByText('2.0.0', { exact: true })).toBeVisible({ timeout: 3000 });
  }).toPass();
  // Once more, as a single success could still be followed by a start from the old copy.
  await page.goto('/');
  await expect(page.getByText('2.0.0', { exact: true })).toBeVisible();
});

test('a new version takes over, also for starts without a network', async ({ page, deployment }) => {
  const version = page.getByText(/^\d\.0\.0$/);
  await visitUntilKept(page);
  await expect(version).toHaveText('1.0.0');
  await deployment.update();
  await page.reload();
  await expect(version).toHaveText('2.0.0');
  // The text above may already come from the network. Only the second cache tells that the new
  // version can start without it.
  await expect.poll(() => keptVersions(page), { timeout: 60_000 }).toBe(2);
  await disconnect(page, deployment);
  await page.reload();
  await expect(version).toHaveText('2.0.0');
});
