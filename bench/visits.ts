import { join } from 'node:path';
import { type Page, chromium } from '@playwright/test';
import { serveApp } from '../e2e/app-server.ts';
import { openNetworkTo } from '../e2e/breakable-network.ts';
import { connectTo } from '../e2e/connect.ts';
import { loginFormScreen } from '../e2e/screens/sign-in.ts';
import { demoPassword } from '../local-platform/content/users.ts';
import { startPlatform } from '../local-platform/platform.ts';

/**
 * How long each screen takes on a slow phone, in the last production build: at the first visit with all that it waits
 * for, and at later ones on networks of every kind.
 * node bench/visits.ts [folder of a build]
 */
const folder = process.argv[2] ?? 'dist';
const bandwidth = { offline: false, latency: 0, downloadThroughput: 1.6e6 / 8, uploadThroughput: 0.75e6 / 8 };
const slowdown = 4;

const platform = await startPlatform({ isLivedIn: true });
const toPlatform = await openNetworkTo(platform.url);
const app = await serveApp({ folder: join(folder, 'browser'), fillIn: connectTo(toPlatform.url) });
const toApp = await openNetworkTo(app.url);
const browser = await chromium.launch({ executablePath: process.env['CHROME_BIN'] });
const context = await browser.newContext({ viewport: { width: 390, height: 844 } });

/** The browser's own throttling would slow neither its worker nor the question before a question to another host. */
function setTrip(milliseconds: number): void {
  toPlatform.trip = toApp.trip = milliseconds;
}

/** In seconds of the browser's own clock, which has no given beginning. */
interface Exchange {
  name: string;
  begin: number;
  end?: number;
  bytes?: number;
}

/** A page on a phone, which lists what was asked for between a step and the moment in which its screen stands. */
async function openPage() {
  const page = await context.newPage();
  const session = await context.newCDPSession(page);
  const exchanges = new Map<string, Exchange>();
  session.on('Network.requestWillBeSent', ({ requestId, request, timestamp }) => {
    const { pathname, search } = new URL(request.url);
    exchanges.set(requestId, { name: `${request.method} ${pathname}${search}`, begin: timestamp });
  });
  session.on('Network.loadingFinished', ({ requestId, timestamp, encodedDataLength }) => {
    Object.assign(exchanges.get(requestId) ?? {}, { end: timestamp, bytes: encodedDataLength });
  });
  await session.send('Network.enable');
  await session.send('Network.emulateNetworkConditions', bandwidth);
  await session.send('Emulation.setCPUThrottlingRate', { rate: slowdown });
  await session.send('Performance.enable');

  async function now(): Promise<number> {
    const { metrics } = await session.send('Performance.getMetrics');
    return metrics.find(({ name }) => name === 'Timestamp')!.value;
  }

  /** In milliseconds, one number for each screen. */
  async function measure(step: () => Promise<unknown>, ...screens: string[]): Promise<number[]> {
    exchanges.clear();
    const start = await now();
    const standing = screens.map((screen) => page.locator(screen).first().waitFor().then(now));
    const [, ...ends] = await Promise.all([step(), ...standing]);
    return ends.map((end) => Math.round((end - start) * 1000));
  }

  function list(): void {
    const [first] = exchanges.values();
    const since = (moment?: number) =>
      (moment ? ((moment - first.begin) * 1000).toFixed(0) : '…').padStart(6);
    for (const { name, begin, end, bytes = '' } of exchanges.values())
      console.log(`${since(begin)} ${since(end)} ${String(bytes).padStart(8)}  ${name}`);
  }
  return { page, measure, list };
}

/** Meanwhile the scripts of the next screens load. */
const readAndType = (page: Page) => page.waitForTimeout(4000);
const frame = 'kh-header h1';
const content = 'kv-page .markdown h2';

async function visitFirst(): Promise<void> {
  const { page, measure, list } = await openPage();
  const show = (name: string, [time]: number[]) => {
    console.log(`\n${name} after ${time} ms`);
    list();
  };
  show('Sign-in', await measure(() => page.goto(toApp.url, { waitUntil: 'commit' }), 'kv-login .option'));
  await page.getByRole('button', { name: 'Sign in with Username' }).click();
  const form = loginFormScreen(page);
  await form.username.fill('inspector');
  await form.password.fill(demoPassword);
  await readAndType(page);
  // Pressed at once: a real press waits until nothing moves.
  show('Home', await measure(() => form.login.dispatchEvent('click'), content));
  await readAndType(page);
  await page.getByRole('button', { name: 'Menu' }).click();
  await page.getByRole('button', { name: 'Safety' }).click();
  const entry = page.getByRole('link', { name: 'Incident report', exact: true });
  show('Form', await measure(() => entry.dispatchEvent('click'), 'kv-form input'));
  await page.waitForFunction(async () => !!(await navigator.serviceWorker.getRegistration())?.active);
  await page.close();
}

async function visitAgain(name: string): Promise<void> {
  const { page, measure } = await openPage();
  const [menu, home] = await measure(() => page.goto(toApp.url, { waitUntil: 'commit' }), frame, content);
  const times = [`menu ${menu}`, `home ${home}`];
  console.log(`${name.padEnd(26)} ${times.join(', ')} ms`);
  await page.close();
}

setTrip(150);
await visitFirst();
console.log('\nLater visits');
const networks = {
  'answers at once': 0,
  'a trip takes 0.4 s': 400,
  'a trip takes 1 s': 1000,
  'swallows everything': Infinity,
};
for (const [name, trip] of Object.entries(networks)) {
  setTrip(trip);
  await visitAgain(name);
}
setTrip(0);
toPlatform.isCut = toApp.isCut = true;
await visitAgain('flight mode');

await browser.close();
await Promise.all([toApp.close(), toPlatform.close()]);
await app.close();
await platform.close();
