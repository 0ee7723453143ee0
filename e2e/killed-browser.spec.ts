import type { Page } from '@playwright/test';
import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { setTimeout as pause } from 'node:timers/promises';
import { rememberSignIn } from './earlier-visit.ts';
import { expectWhole, findIncidents } from './incidents.ts';
import { MortalBrowser } from './mortal-browser.ts';
import { incidentScreen, storedForms } from './screens/forms.ts';
import { loginFormScreen, loginScreen, signOut } from './screens/sign-in.ts';
import { expect, test as base } from './test.ts';

const test = base.extend<{ start: () => Promise<{ browser: MortalBrowser; page: Page }> }>({
  /** Starts a browser on the same profile each time. The one before must have ended. */
  start: async ({ baseURL }, use) => {
    const profile = await mkdtemp(join(tmpdir(), 'profile-'));
    let browser: MortalBrowser | undefined;
    await use(async () => {
      browser = await MortalBrowser.start(profile);
      return { browser, page: await browser.openPage(baseURL!) };
    });
    await browser?.kill();
    await rm(profile, { recursive: true });
  },
});

/** Twenty moments between the press of the button and the last answer of the platform, in two halves side by side. */
for (const first of [0, 10]) {
  test(`a browser killed from ${first * 20} ms on into saving loses, halves and blocks no form`, async ({
    platform,
    start,
  }) => {
    test.setTimeout(10 * 60_000);
    platform.reset();
    const open = async () => {
      const { browser, page } = await start();
      await rememberSignIn(page, platform.url);
      return { browser, page };
    };

    const confirmed: boolean[] = [];
    for (let round = first; round < first + 10; round++) {
      const { browser, page } = await open();
      const form = incidentScreen(page);
      await form.open();
      await form.fill(`Plank ${round}`);
      const message = page.getByText(/Form (Saved|Stored in the queue)/);
      const isConfirmed = message.waitFor().then(
        () => true,
        () => false,
      );
      await form.report.click();
      await pause(round * 20);
      await browser.kill();
      confirmed.push(await isConfirmed);
    }

    const { page } = await open();
    const stored = storedForms(page);
    await stored.open();
    await expect(stored.rows.or(page.getByText('No Results')).first()).toBeVisible();
    const left = await stored.rows.count();
    if (left) await stored.uploadAll();
    await expect(stored.rows).toHaveText(Array(left).fill(/Uploaded/));

    for (const [index, isConfirmed] of confirmed.entries()) {
      const title = `Plank ${first + index}`;
      if (isConfirmed || findIncidents(platform, title).length) expectWhole(platform, title);
    }
  });
}

test('a browser killed right after renewals leaves its user signed in, and after a sign-out nobody', async ({
  platform,
  start,
}) => {
  // Four starts of a whole browser.
  test.slow();
  platform.reset();
  const read = (page: Page, key: string) => page.evaluate((name) => localStorage.getItem(name), key);
  const isSignedIn = (page: Page) => expect(page.locator('kh-header')).toBeVisible();
  /** What the page has stored meanwhile reaches the disk after five. */
  const killSoon = async (browser: MortalBrowser) => {
    await pause(1000);
    await browser.kill();
  };

  const first = await start();
  await loginFormScreen(first.page).signIn('inspector');
  await isSignedIn(first.page);
  await first.browser.close();

  const second = await start();
  await second.page.goto('/');
  for (let renewal = 0; renewal < 2; renewal++) {
    const renewed = await read(second.page, 'KnRefreshToken');
    platform.state.sessions.expire((await read(second.page, 'KnToken'))!);
    await second.page.reload();
    await expect.poll(() => read(second.page, 'KnRefreshToken')).not.toBe(renewed);
  }
  await killSoon(second.browser);

  const third = await start();
  await third.page.goto('/');
  await isSignedIn(third.page);
  await signOut(third.page);
  await expect(loginScreen(third.page).withUsername).toBeVisible();
  await killSoon(third.browser);

  const fourth = await start();
  await fourth.page.goto('/');
  await expect(loginScreen(fourth.page).withUsername).toBeVisible();
});
