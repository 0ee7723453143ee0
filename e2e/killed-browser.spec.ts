import type { Page } from '@playwright/test';
import { setTimeout as pause } from 'node:timers/promises';
import { rememberSignIn } from './earlier-visit.ts';
import { expectWhole, findIncidents } from './incidents.ts';
import type { MortalBrowser } from './mortal-browser.ts';
import { test } from './mortal-test.ts';
import { incidentScreen, storedForms } from './screens/forms.ts';
import { loginFormScreen, loginScreen, signOut } from './screens/sign-in.ts';
import { expect } from './test.ts';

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

test.describe('a browser killed before its store has reached the disk', () => {
  const isSignedIn = (page: Page) => expect(page.locator('kh-header')).toBeVisible();
  /** What the page has stored meanwhile reaches the disk after five. */
  const killSoon = async (browser: MortalBrowser) => {
    await pause(2000);
    await browser.kill();
  };

  test.beforeEach(async ({ platform, start }) => {
    // Three starts of a whole browser.
    test.slow();
    platform.reset();
    const { browser, page } = await start();
    await loginFormScreen(page).signIn('inspector');
    await isSignedIn(page);
    await browser.close();
  });

  test('leaves its user signed in after renewals', async ({ platform, start }) => {
    const { browser, page } = await start();
    await page.goto('/');
    const read = (key: string) => page.evaluate((name) => localStorage.getItem(name), key);
    for (let renewal = 0; renewal < 2; renewal++) {
      const renewed = await read('KnRefreshToken');
      platform.state.sessions.expire((await read('KnToken'))!);
      await page.reload();
      await expect.poll(() => read('KnRefreshToken')).not.toBe(renewed);
    }
    await killSoon(browser);

    const { page: next } = await start();
    await next.goto('/');
    await isSignedIn(next);
  });

  test('brings nobody back who has signed out', async ({ start }) => {
    const { browser, page } = await start();
    await page.goto('/');
    await signOut(page);
    await expect(loginScreen(page).withUsername).toBeVisible();
    await killSoon(browser);

    const { page: next } = await start();
    await next.goto('/');
    await expect(loginScreen(next).withUsername).toBeVisible();
  });
});
