import type { Page } from '@playwright/test';
import { rememberSignIn } from './earlier-visit.ts';
import { incidentScreen } from './screens/forms.ts';
import { expect, test } from './test.ts';

const heading = (page: Page, name: string) => page.getByRole('banner').getByRole('heading', { name });
const isIn = (page: Page, name: string) => expect(heading(page, name)).toBeVisible();
const pageOf = (page: Page, number: string) => expect(page.getByText(number)).toBeVisible();
const placeOf = (page: Page) => page.locator('kv-page kn-panel > div').evaluate((area) => area.scrollTop);

test.beforeEach(async ({ page, platform }) => {
  platform.reset();
  await rememberSignIn(page, platform.url);
});

test('an inspector gets from the home page to a form, to a document, and back to where she was', async ({
  page,
}) => {
  await page.setViewportSize({ width: 390, height: 600 });
  await page.goto('/');
  await page.getByRole('link', { name: 'what goes wrong' }).click();
  await expect(incidentScreen(page).title).toBeVisible();
  await page.goBack();
  const toHandbook = page.getByRole('link', { name: 'Open the handbook' });
  await toHandbook.scrollIntoViewIfNeeded();
  await page.locator('kv-page kn-panel > div').evaluate((area) => (area.scrollTop = 90));
  await toHandbook.click();
  await isIn(page, 'Site handbook');
  await page.getByText('1 / 300').scrollIntoViewIfNeeded();
  await page.getByRole('button', { name: 'Next Page' }).click();
  await pageOf(page, '2 / 300');
  await page.goBack();
  await isIn(page, 'Harbour Bridge');
  await expect.poll(() => placeOf(page)).toBe(90);
});

test('a deep address opens an item, in its collection', async ({ page }) => {
  await page.goto('/#/sites/3');
  await isIn(page, 'West tower');
  await page.getByRole('link', { name: 'Bridge deck' }).click();
  await isIn(page, 'Bridge deck');
  await page.getByRole('link', { name: 'Sites', exact: true }).last().click();
  await isIn(page, 'Sites');
  await expect(page.getByRole('link', { name: 'Café & ferry pier' })).toBeVisible();
});

test('a long document shows its first page before the rest has been read', async ({ page, platform }) => {
  let read = 0;
  page.on('response', async (response) => {
    if (response.url() === `${platform.url}/assets/4` && response.status() === 206) {
      read += Number(response.headers()['content-length']);
    }
  });
  await page.goto('/#/n/10/pdf-viewer/4');
  await pageOf(page, '1 / 300');
  await expect(page.locator('canvas').first()).toBeVisible();
  const size = Number((await fetch(`${platform.url}/assets/4`)).headers.get('content-length'));
  expect(read).toBeGreaterThan(0);
  expect(read).toBeLessThan(size / 2);
});
