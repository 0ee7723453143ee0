import { join } from 'node:path';
import { chromium } from '@playwright/test';
import { serveApp } from '../e2e/app-server.ts';
import { connectTo } from '../e2e/connect.ts';
import { loginFormScreen } from '../e2e/screens/sign-in.ts';
import { demoPassword } from '../local-platform/content/users.ts';
import { startPlatform } from '../local-platform/platform.ts';

/**
 * The first visit on a slow phone, in the last production build: what each screen waits for, and how long.
 * node bench/first-visit.ts [folder of a build]
 */
const folder = process.argv[2] ?? 'dist';
const network = {
  offline: false,
  latency: 150,
  downloadThroughput: 1.6e6 / 8,
  uploadThroughput: 0.75e6 / 8,
};
const slowdown = 4;

const platform = await startPlatform({ isLivedIn: true });
const app = await serveApp({ folder: join(folder, 'browser'), fillIn: connectTo(platform.url) });
const browser = await chromium.launch({ executablePath: process.env['CHROME_BIN'] });
const page = await browser.newPage({ viewport: { width: 390, height: 844 }, serviceWorkers: 'block' });
const session = await page.context().newCDPSession(page);
await session.send('Network.enable');
await session.send('Network.emulateNetworkConditions', network);
await session.send('Emulation.setCPUThrottlingRate', { rate: slowdown });

/** In seconds of the browser's own clock, which has no given beginning. */
interface Exchange {
  name: string;
  begin: number;
  end?: number;
  bytes?: number;
}
const exchanges = new Map<string, Exchange>();
session.on('Network.requestWillBeSent', ({ requestId, request, timestamp }) => {
  const { pathname, search } = new URL(request.url);
  exchanges.set(requestId, { name: `${request.method} ${pathname}${search}`, begin: timestamp });
});
session.on('Network.loadingFinished', ({ requestId, timestamp, encodedDataLength }) => {
  Object.assign(exchanges.get(requestId) ?? {}, { end: timestamp, bytes: encodedDataLength });
});

async function now(): Promise<number> {
  const { metrics } = await session.send('Performance.getMetrics');
  return metrics.find(({ name }) => name === 'Timestamp')!.value;
}

/** Lists what was asked for between the step and the moment in which its screen stands. */
async function measure(name: string, step: () => Promise<unknown>, screen: string): Promise<void> {
  exchanges.clear();
  const start = await now();
  const standing = page.locator(screen).first().waitFor();
  await Promise.all([step(), standing]);
  const end = await now();
  console.log(`\n${name} after ${((end - start) * 1000).toFixed(0)} ms`);
  const since = (moment?: number) => (moment ? ((moment - start) * 1000).toFixed(0) : '…').padStart(6);
  for (const { name, begin, end: arrival, bytes = '' } of exchanges.values()) {
    if (begin < end) console.log(`${since(begin)} ${since(arrival)} ${String(bytes).padStart(8)}  ${name}`);
  }
}

/** Meanwhile the scripts of the next screens load. */
const readAndType = () => page.waitForTimeout(4000);

await session.send('Performance.enable');
await measure('Sign-in', () => page.goto(app.url, { waitUntil: 'commit' }), 'kv-login .option');
await page.getByRole('button', { name: 'Sign in with Username' }).click();
const form = loginFormScreen(page);
await form.username.fill('inspector');
await form.password.fill(demoPassword);
await readAndType();
// Pressed at once: a real press waits until nothing moves.
await measure('Home', () => form.login.dispatchEvent('click'), 'kv-page .markdown h2');
await readAndType();
await page.getByRole('button', { name: 'Menu' }).click();
await page.getByRole('button', { name: 'Safety' }).click();
const entry = page.getByRole('link', { name: 'Incident report', exact: true });
await measure('Form', () => entry.dispatchEvent('click'), 'kv-form input');

await browser.close();
await app.close();
await platform.close();
