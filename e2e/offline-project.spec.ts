import type { Page } from '@playwright/test';
import { setTimeout as pause } from 'node:timers/promises';
import { rememberSignIn } from './earlier-visit.ts';
import { test } from './mortal-test.ts';
import { incidentScreen, storedForms } from './screens/forms.ts';
import { expect } from './test.ts';

const isIn = (page: Page, name: string) =>
  expect(page.getByRole('banner').getByRole('heading', { name })).toBeVisible();

/** The browser has the application, with every screen. */
const isKept = (page: Page) =>
  expect.poll(() => page.evaluate(async () => !!(await navigator.serviceWorker.getRegistration())?.active));

test.beforeEach(({ platform }) => platform.reset());

test('who was online once opens the whole project without a network, and sends what was entered later', async ({
  platform,
  start,
}) => {
  test.slow();
  const { browser, page: first } = await start();
  await rememberSignIn(first, platform.url, { username: 'contractor', project: 'ferry' });
  await first.goto('/');
  // A busy machine takes its time to install.
  await first.getByRole('banner').waitFor({ timeout: 90_000 });
  await isIn(first, 'Harbour Bridge');
  await isKept(first).toBe(true);
  await browser.close();

  const { page } = await start();
  await page.context().setOffline(true);
  await page.goto('/');
  await isIn(page, 'Harbour Bridge');
  await page.getByRole('link', { name: 'Open the handbook' }).click();
  await isIn(page, 'Site handbook');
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
  const titles = () => platform.state.documents.list('ferry/incidents').map((record) => record['title']);
  await expect.poll(titles).toEqual(['Rope']);
});

test('a browser killed during an update has the old content or the new one, and goes on', async ({
  platform,
  start,
}) => {
  // A whole browser starts ten times.
  test.setTimeout(5 * 60_000);
  const publications = platform.state.publications.find(({ id }) => id === 'ferry')!;
  const { structure } = publications.latest().project;
  const publish = (name: string) => publications.publish({ structure: { ...structure!, name } });
  /** What a start without a network shows. */
  const readTitle = async () => {
    const { browser, page } = await start();
    await page.context().setOffline(true);
    await page.goto('/');
    const title = page.getByRole('banner').getByRole('heading');
    await expect(title).toHaveText(/Version/);
    const text = await title.textContent();
    await expect(page.getByRole('img').first()).toBeVisible();
    await browser.close();
    return text;
  };

  publish('Version 0');
  const { browser, page } = await start();
  await rememberSignIn(page, platform.url, { username: 'contractor', project: 'ferry' });
  await page.goto('/');
  await isIn(page, 'Version 0');
  await isKept(page).toBe(true);
  await browser.close();

  for (let round = 1; round <= 3; round++) {
    publish(`Version ${round}`);
    const { browser: mortal, page: dying } = await start();
    await dying.goto('/', { waitUntil: 'commit' });
    await pause(round * 400);
    await mortal.kill();
    expect([`Version ${round - 1}`, `Version ${round}`]).toContain(await readTitle());
    const { browser: next, page: complete } = await start();
    // A busy machine takes longer than anybody is kept waiting: the next entry shows it.
    await expect(async () => {
      await complete.goto('/');
      await complete.reload();
      await expect(complete.getByRole('banner')).toContainText(`Version ${round}`, { timeout: 6000 });
    }).toPass();
    await next.close();
  }
});
