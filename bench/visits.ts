import { join } from 'node:path';
import { type BrowserContext, type Page, chromium } from '@playwright/test';
import { serveApp } from '../e2e/app-server.ts';
import { openNetworkTo } from '../e2e/breakable-network.ts';
import { connectTo } from '../e2e/connect.ts';
import { rememberSignIn } from '../e2e/earlier-visit.ts';
import { loginFormScreen } from '../e2e/screens/sign-in.ts';
import { demoPassword } from '../local-platform/content/users.ts';
import { startPlatform } from '../local-platform/platform.ts';
import { openOnPhone } from './slow-phone.ts';

/**
 * How long people wait in the last production build: at a first visit on a slow phone with all that it asks for, at
 * later ones on networks of every kind, and for how many trips to the platform one after another.
 * npx node bench/visits.ts [folder of a build]
 */
const folder = join(process.argv[2] ?? 'dist', 'browser');
const platform = await startPlatform({ isLivedIn: true });
// A browser's own throttling slows neither its worker nor the question before a question to another host.
const toPlatform = await openNetworkTo(platform.url);
const app = await serveApp({ folder, fillIn: connectTo(toPlatform.url) });
const toApp = await openNetworkTo(app.url);
const browser = await chromium.launch({ executablePath: process.env['CHROME_BIN'] });
const viewport = { width: 390, height: 844 };
const screens = {
  frame: 'kh-header h1',
  page: 'kv-page .markdown h2',
  form: 'kv-form input',
  row: '[data-row]',
};

/** Meanwhile the scripts of the next screens load. */
const readAndType = (page: Page) => page.waitForTimeout(4000);

async function fillIn(page: Page, url: string): Promise<() => Promise<void>> {
  await page.goto(`${url}/#/login/form`);
  const form = loginFormScreen(page);
  await form.username.fill('inspector');
  await form.password.fill(demoPassword);
  await readAndType(page);
  // Pressed at once: a real press waits until nothing moves.
  return () => form.login.dispatchEvent('click');
}

const open = (page: Page, address: string) => () =>
  page.evaluate((hash) => void (location.hash = hash), address);

const isKept = (page: Page) => page.evaluate(async () => void (await navigator.serviceWorker.ready));

async function visitFirst(context: BrowserContext): Promise<void> {
  const { page, measure, listExchanges } = await openOnPhone(context);
  const show = async (name: string, time: Promise<number>) => {
    console.log(`\n${name} after ${await time} ms`);
    listExchanges();
  };
  await show(
    'Sign-in',
    measure(() => page.goto(toApp.url, { waitUntil: 'commit' }), 'kv-login .option'),
  );
  await show('Home', measure(await fillIn(page, toApp.url), screens.page));
  await readAndType(page);
  await show('Form', measure(open(page, '/n/3/incident-report'), screens.form));
  await isKept(page);
  await page.close();
}

/** Pages that are not kept on the device come from the platform. */
async function visitAgain(context: BrowserContext, screen: string): Promise<void> {
  const networks = {
    'answers at once': 0,
    'takes 0.4 s': 400,
    'takes 1 s': 1000,
    'swallows everything': Infinity,
  };
  const visit = async (name: string) => {
    const { page, measure } = await openOnPhone(context);
    const time = await measure(() => page.goto(toApp.url, { waitUntil: 'commit' }), screen);
    console.log(`${name.padEnd(20)} ${time} ms`);
    await page.close();
  };
  for (const [name, trip] of Object.entries(networks)) {
    toApp.trip = toPlatform.trip = trip;
    await visit(name);
  }
  toApp.isCut = toPlatform.isCut = true;
  await visit('flight mode');
  toApp.isCut = toPlatform.isCut = false;
  toApp.trip = toPlatform.trip = 0;
}

/** Application and platform answer at one address here: elsewhere a browser asks before it asks. */
async function countTrips(): Promise<void> {
  const trip = 3000;
  const one = await serveApp({
    folder,
    platformUrl: platform.url,
    fillIn: (environment) => connectTo(network.url)(environment),
  });
  const network = await openNetworkTo(one.url);
  const context = await browser.newContext({ viewport });
  const { page, measure } = await openOnPhone(context, 1);
  const count = async (name: string, step: () => Promise<unknown>, screen: string) => {
    network.trip = trip;
    console.log(`${name.padEnd(20)} ${Math.floor((await measure(step, screen)) / trip)}`);
    network.trip = 0;
    await readAndType(page);
  };
  // The project that they opened last is known then.
  await page.addInitScript((user) => localStorage.setItem('KnSavedUsers', JSON.stringify([user])), {
    username: 'inspector',
    lastLogin: new Date().toISOString(),
    tenant: 'default',
    projectId: 'harbour',
  });
  await count('Login to home', await fillIn(page, network.url), screens.page);
  for (const name of ['A form', 'The same once more']) {
    await count(name, open(page, '/n/3/incident-report'), screens.form);
    await open(page, '/')();
    await readAndType(page);
  }
  for (const name of ['A table', 'The same once more']) {
    await count(name, open(page, '/n/21/inspection-table'), screens.row);
    await open(page, '/')();
    await readAndType(page);
  }
  await context.close();
  await network.close();
  await one.close();
}

const harbour = await browser.newContext({ viewport });
toApp.trip = toPlatform.trip = 150;
await visitFirst(harbour);
console.log('\nFrame and menu at a later visit, on a network that');
await visitAgain(harbour, screens.frame);

const ferry = await browser.newContext({ viewport, baseURL: toApp.url });
const first = await ferry.newPage();
await rememberSignIn(first, platform.url, { username: 'contractor', project: 'ferry' });
await first.goto('/');
await first.locator(screens.page).first().waitFor();
await isKept(first);
await first.close();
console.log('\nThe home page of a project on the device, on a network that');
await visitAgain(ferry, screens.page);

console.log('\nTrips to the platform, one after another');
await countTrips();

await browser.close();
await Promise.all([toApp.close(), toPlatform.close()]);
await app.close();
await platform.close();
