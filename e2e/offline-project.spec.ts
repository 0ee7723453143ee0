/*
 * Ends browsers and starts them again on one profile, to see what of a project outlives them on
 * the disk. The first test goes from an orderly end to work without a network and a later upload;
 * the second kills browsers at different moments of an update. Each browser must have ended before
 * the next starts, as they share the profile.
 */
import type { Page } from '@playwright/test';
import { setTimeout as pause } from 'node:timers/promises';
import { install } from './install.ts';
import { test } from './mortal-test.ts';
import { incidentScreen, storedForms } from './screens/forms.ts';
import { expect } from './test.ts';

const isIn = (page: Page, name: string) =>
  expect(page.getByRole('banner').getByRole('heading', { name })).toBeVisible();

test.beforeEach(({ platform }) => platform.reset());

test('who was online once opens the whole project without a network, and sends what was entered later', async ({
  platform,
  start,
}) => {
  test.slow();
  const { browser, page: first } = await start();
  await install(first, platform.url);
  await browser.close();

  const { page } = await start();
  // Cut off before the first navigation, so that whatever appears can come from the profile alone.
  await page.context().setOffline(true);
  await page.goto('/');
  await isIn(page, 'Harbour Bridge');
  await page.getByRole('link', { name: 'Open the handbook' }).click();
  await isIn(page, 'Site handbook');
  // An image that failed to load is complete, too; only its width tells that there is a picture.
  const isShown = (picture: HTMLImageElement) => picture.complete && picture.naturalWidth > 0;
  await expect.poll(() => page.locator('kv-page img').first().evaluate(isShown)).toBe(true);
  await expect(page.getByText('1 / 300')).toBeVisible();
  await page.goto('/#/sites/3');
  await isIn(page, 'West tower');

  const form = incidentScreen(page);
  await form.open();
  await form.fill('Rope');
  await form.report.click();
  const stored = storedForms(page);
  await expect(stored.badge).toBeVisible();
  await page.context().setOffline(false);
  await stored.uploadAll();
  // Asks the platform and not the page, so the record must really have arrived, and just once.
  const titles = () => platform.state.documents.list('ferry/incidents').map((record) => record['title']);
  await expect.poll(titles).toEqual(['Rope']);
});

test('a browser killed during an update has the old content or the new one, and goes on', async ({
  platform,
  start,
}) => {
  // A whole browser starts seven times.
  test.setTimeout(5 * 60_000);
  const publications = platform.state.publications.find(({ id }) => id === 'ferry')!;
  const { structure } = publications.latest().project;
  // Only the name differs between versions, and the heading shows it.
  const publish = (name: string) => publications.publish({ structure: { ...structure!, name } });

  publish('Version 0');
  const { browser, page } = await start();
  await install(page, platform.url);
  await browser.close();

  for (let round = 1; round <= 3; round++) {
    publish(`Version ${round}`);
    const { browser: mortal, page: dying } = await start();
    // Returns once the answer begins to arrive, so that the kill falls into the work that follows.
    await dying.goto('/', { waitUntil: 'commit' });
    // 400, 800 and 1200 ms, which reaches a different stage of the update in each round.
    await pause(round * 400);
    await mortal.kill();

    const { browser: next, page: survivor } = await start();
    const title = survivor.getByRole('banner').getByRole('heading');
    await survivor.context().setOffline(true);
    await survivor.goto('/');
    // Round 2 accepts Version 1 or Version 2. Nothing older can be there, because each round ends
    // with its own version installed.
    await expect(title).toHaveText(new RegExp(`Version (${round - 1}|${round})`));
    await expect(survivor.getByRole('img').first()).toBeVisible();
    await survivor.context().setOffline(false);
    await survivor.goto('/');
    // The page starts anew by itself once the version is installed, which takes a busy machine its time.
    await expect(title).toHaveText(`Version ${round}`, { timeout: 60_000 });
    // An orderly end puts the installed version on the disk, where the next round expects it as
    // the old one.
    await next.close();
  }
});
