/*
 * Tests how tabs share one session, by injecting a script into pages of the platform and calling
 * its functions as strings. The script is bundled once, in memory, when the module loads. Tabs
 * come from one browser context and one origin, so they share localStorage, and the platform's
 * recorded requests tell how often a token was renewed.
 */
import type { BrowserContext, Page } from '@playwright/test';
import { build } from 'esbuild';
import type { RunningPlatform } from '../local-platform/platform.ts';
import { expect, test } from './test.ts';

const {
  outputFiles: [script],
} = await build({ entryPoints: ['src/sdk/testing/tab.ts'], bundle: true, write: false });

async function openTab(context: BrowserContext, platform: RunningPlatform): Promise<Page> {
  const page = await context.newPage();
  // Any page of the platform will do.
  await page.goto(`${platform.url}/_local/mails`);
  await page.addScriptTag({ content: script.text });
  return page;
}

const renewals = ({ state }: RunningPlatform) =>
  state.requests.filter(({ body }) => body.includes('grant_type=refresh_token')).length;

test.beforeEach(({ platform }) => platform.reset());

test('two tabs renew an expired token once for all their requests', async ({ context, platform }) => {
  const tabs = [await openTab(context, platform), await openTab(context, platform)];
  await tabs[0].evaluate('signIn()');
  for (let round = 1; round <= 5; round++) {
    await tabs[0].evaluate('expire()');
    const outcomes = await Promise.all(tabs.map((tab) => tab.evaluate('read(20)')));
    // Two tabs with 20 reads each make 40 outcomes. The count of renewals runs on from round to
    // round, so after the third round it must be 3.
    expect(outcomes.flat()).toEqual(Array(40).fill('read'));
    expect(renewals(platform)).toBe(round);
  }
});

test('a sign-out in one tab is not undone by a renewal in another', async ({ context, platform }) => {
  const [tab, other] = [await openTab(context, platform), await openTab(context, platform)];
  await tab.evaluate('signIn()');
  await tab.evaluate('expire()');
  platform.state.faults.add({ path: '/oauth', delay: 300 });
  // Listening starts before the read, or the request could slip by. The delay then keeps its
  // answer back while the other tab signs out.
  const asked = tab.waitForRequest('**/oauth');
  const reading = tab.evaluate('read()');
  await asked;
  await other.evaluate('signOut()');
  expect(await reading).toEqual(['KnRequestError: Unauthorized']);
  expect(renewals(platform)).toBe(1);
  expect(await other.evaluate('localStorage.length')).toBe(0);
});

test('without a network nobody is signed out', async ({ context, platform }) => {
  const tab = await openTab(context, platform);
  await tab.evaluate('signIn()');
  await tab.evaluate('expire()');
  await context.setOffline(true);
  expect(await tab.evaluate('read()')).toEqual(['TypeError: Failed to fetch']);
  await context.setOffline(false);
  // The failed fetch must leave the session whole: this read succeeds without another sign-in.
  expect(await tab.evaluate('read()')).toEqual(['read']);
});
