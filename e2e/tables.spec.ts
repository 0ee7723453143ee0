/*
 * Tests tables on their own, on the page of a record and on dashboards. The helpers find rows, the
 * scroll position and a table's block by title. Stories compare counts, addresses and positions
 * before and after a detour, or have the platform delay or refuse single tables. Each starts from
 * a reset platform with a remembered supervisor. Exact totals vary, so several checks rely on the
 * number of digits or on a count read earlier.
 */
import type { Page } from '@playwright/test';
import { atRest } from './at-rest.ts';
import { rememberSignIn } from './earlier-visit.ts';
import { expect, test } from './lived-in-test.ts';

/**
 * Finds the rows of whichever tables are on the page, so on a dashboard the count is a sum.
 */
const rowsIn = (page: Page) => page.locator('[data-row]');
/**
 * Distance from the top in pixels, read through atRest because a list may still be moving. The
 * selector has to match a single area, or evaluate throws.
 */
const placeOf = (page: Page) =>
  atRest(() => page.locator('kn-table-container .kn-scrolls').evaluate((area) => area.scrollTop));
/**
 * Works for dashboards and for records, whose tables sit in different elements but both have a
 * link as title.
 */
const block = (page: Page, title: string) =>
  page
    .locator('kh-dashboard-table, kh-table-module')
    .filter({ has: page.getByRole('link', { name: title }) });

test.beforeEach(async ({ page, platform }) => {
  platform.reset();
  await rememberSignIn(page, platform.url, { username: 'supervisor' });
});

test('a supervisor finds one of many inspections, corrects it, and is back at its row', async ({ page }) => {
  await page.goto('/#/n/21/inspection-table');
  const results = page.getByRole('main').getByRole('status').first();
  await expect(results).toHaveText(/\d{4} Results/);
  await page.getByRole('button', { name: 'Filter' }).click();
  await page.locator('kn-filter-inputs').getByText('Submitted').click();
  await expect(page.getByText('Status: Submitted')).toBeVisible();
  await page.keyboard.press('Escape');
  await page.getByPlaceholder('Search').fill('west');
  await expect(page).toHaveURL(/_state=Submitted;q=west/);
  // The pattern is anchored at the start, as "34 Results" would otherwise also be found in "1234
  // Results". It thereby waits until the filter and the search have taken effect.
  await expect(results).toHaveText(/^\s*\d{2} Results/);
  // parseInt skips leading blanks and stops at the first other character: " 42 Results" gives 42.
  // The row below is then nth(37), the fifth from the end, far enough down to need scrolling.
  const count = parseInt((await results.textContent())!, 10);

  // How many there are depends on the day.
  const row = rowsIn(page).nth(count - 5);
  await row.scrollIntoViewIfNeeded();
  const place = await placeOf(page);
  const link = row.getByRole('link');
  // Opened by keyboard, so that the focus is on the link and can be expected there again
  // afterwards.
  await link.press('Enter');
  await page.getByRole('radiogroup').last().getByText('Good', { exact: true }).click();
  await page.getByRole('button', { name: 'Approve' }).click();
  // The row keeps its place although it no longer fits the filter for submitted ones, while the
  // number of results drops by one: 42 becomes 41.
  await expect(row).toContainText('Approved');
  await expect(results).toHaveText(new RegExp(`^\\s*${count - 1} Results`));
  await expect(link).toBeFocused();
  expect(await placeOf(page)).toBe(place);
});

test('the page of a record leads to a new one that belongs to it', async ({ page }) => {
  await page.goto('/#/n/23/sites-inspected');
  await rowsIn(page).first().click();
  const ofSite = block(page, 'Of the same site');
  const heading = ofSite.getByRole('link', { name: 'Of the same site' });
  await expect(heading).toHaveText(/\d+ -/);
  const count = parseInt((await heading.textContent())!, 10);
  // Kept because adding and saving lead away from the record.
  const address = page.url();
  await ofSite.getByRole('button', { name: 'Add' }).click();
  // The new form has to know the site already, which is what ties it to the record.
  await expect(page.getByRole('combobox', { name: 'Site' })).not.toHaveValue('');
  await page.getByRole('button', { name: 'Save draft' }).click();
  await expect(page.getByText('Form Saved')).toBeVisible();
  // Opens the record again, where the saved draft must be counted: 12 turns into 13.
  await page.goto(address);
  await expect(heading).toHaveText(new RegExp(`${count + 1} -`));
});

test('the menu of a record’s page leads to each of its tables, which stay with the record', async ({
  page,
}) => {
  await page.route('**/tables/sites-inspected', async (route) => {
    const response = await route.fetch();
    const table = (await response.json()) as { detail: { modules: object[] } };
    const [ofSite] = table.detail.modules;
    // A copy of the first module without its filter. JSON leaves out undefined values, so the page
    // sees no filter at all and lists the records of other sites too.
    const modules = [ofSite, { ...ofSite, title: 'Everywhere', filter: undefined }];
    const detail = { ...table.detail, detailTemplate: 'MenuView', modules };
    await route.fulfill({ response, json: { ...table, detail } });
  });
  // Limited to the visible table, since others may remain in the page while another entry of the
  // menu is open.
  const results = page.locator('kn-table-container:visible').getByRole('status').first();
  const open = (name: string) => page.getByRole('link', { name, exact: true }).click();
  await page.goto('/#/n/23/sites-inspected');
  await rowsIn(page).first().click();
  await open('Of the same site');
  // Three digits stand for the table narrowed down to the record, four for the unfiltered one. The
  // last check repeats this after sorting and a reload, when the record must still be known.
  await expect(results).toHaveText(/^\s*\d{3} Results/);
  await expect(page).toHaveTitle(/INS-\d+/);
  await open('Everywhere');
  await expect(results).toHaveText(/^\s*\d{4} Results/);
  await open('Details');
  await expect(page.getByText('Progress')).toBeVisible();
  await open('Of the same site');
  await page.getByRole('columnheader', { name: 'Site' }).getByRole('button').click();
  await expect(page).toHaveURL(/sort=site/);
  await page.reload();
  await expect(results).toHaveText(/^\s*\d{3} Results/);
});

test('a dashboard shows each table as soon as it can, and why one is missing', async ({ page, platform }) => {
  const { faults } = platform.state;
  // Sixty seconds are meant to outlast the test's waiting, so the rows counted first cannot come
  // from this table.
  faults.add({ path: 'tables/inspection-table', delay: 60_000 });
  // Nine failures leave room for automatic repeats without the table recovering by itself.
  faults.add({ path: 'tables/incident-table', status: 500, times: 9 });
  await page.goto('/#/n/24');
  await expect(rowsIn(page)).toHaveCount(3);
  await expect(page.getByRole('heading', { name: 'incident-table' })).toBeVisible();
  faults.clear();
  await page.getByRole('button', { name: 'Refresh' }).click();
  // The three rows from before and ten from the two tables that were held up.
  await expect(rowsIn(page)).toHaveCount(13);
  await rowsIn(page).first().click();
  await expect(page).toHaveURL(/form-data\/inspections/);
  await page.goBack();
  await expect(rowsIn(page)).toHaveCount(13);
});

test('the way back from a record leads to the same place of a dashboard', async ({ page }) => {
  // On a screen this small the last incident lies below the fold, so there is a position to lose.
  await page.setViewportSize({ width: 390, height: 600 });
  await page.goto('/#/n/24/dashboard');
  const row = block(page, 'Incidents').locator('[data-row]').last();
  // The place is the row's upper edge relative to the window. A row without a box yields NaN,
  // which equals no measured place, so the poll goes on.
  const findPlace = () => atRest(async () => Math.round((await row.boundingBox())?.y ?? NaN));
  // Tables that still arrive above the row move it, and so do rows that learn their heights once they are near.
  await expect(rowsIn(page)).toHaveCount(13);
  await row.scrollIntoViewIfNeeded();
  const place = await findPlace();
  await row.getByRole('link').first().click();
  await expect(page.locator('kv-form')).toBeVisible();
  await page.goBack();
  await expect.poll(findPlace).toBe(place);
});

test('a dashboard with a menu can be used before the slowest of its tables has answered', async ({
  page,
  platform,
}) => {
  platform.state.faults.add({ path: 'tables/incident-table', delay: 60_000 });
  await page.goto('/#/n/25');
  // Menu and first table have to be there while the other answer is still outstanding.
  await expect(page.getByRole('link', { name: 'Inspections', exact: true })).toBeVisible();
  await expect(rowsIn(page).first()).toBeVisible();
});

test('a dashboard with a menu opens with a table also for who chooses it again', async ({ page }) => {
  await page.goto('/#/n/25');
  await page.getByRole('link', { name: 'Incidents', exact: true }).click();
  await expect(page).toHaveURL(/incident-table/);
  // The address without a table must lead to the first one again, not to the one chosen last.
  await page.goto('/#/n/25');
  await expect(page).toHaveURL(/inspection-table/);
  await expect(rowsIn(page).first()).toBeVisible();
});

test('who goes back from a record, and then from the filter, stands at the top of the whole list', async ({
  page,
}) => {
  await page.goto('/#/n/25');
  await page.getByRole('button', { name: 'Filter' }).click();
  await page.locator('kn-filter-inputs').getByText('Submitted').click();
  await expect(page).toHaveURL(/_state=Submitted/);
  await page.keyboard.press('Escape');
  // The 61st row, as nth counts from zero. It is far enough down for a lost position to show.
  const row = rowsIn(page).nth(60);
  await row.getByRole('link').click();
  await expect(page).toHaveURL(/form-data/);
  await page.goBack();
  await expect(row).toBeInViewport();
  // Takes back the filter, which has an entry of its own in the history. An approved row then
  // proves that the list is whole again, and the position kept for the filtered list must not
  // carry over.
  await page.goBack();
  await expect(rowsIn(page).filter({ hasText: 'Approved' }).first()).toBeVisible();
  expect(await placeOf(page)).toBe(0);
});

test('the menu of a dashboard leads also to a table that came at another try', async ({ page, platform }) => {
  const { faults } = platform.state;
  // Enough failures to last until clear is called, however often the page repeats the request.
  faults.add({ path: 'tables/inspection-table', status: 500, times: 99 });
  await page.goto('/#/n/25');
  await expect(page.getByRole('link', { name: 'Incidents', exact: true })).toBeVisible();
  const retry = page.getByRole('button', { name: 'Retry' });
  await expect(retry).toBeVisible();
  faults.clear();
  await retry.click();
  await expect(rowsIn(page).first()).toBeVisible();
  // The menu must gain the entry as well, not just show the rows.
  await expect(page.getByRole('link', { name: 'Inspections', exact: true })).toBeVisible();
});

test('a dashboard with a menu names also tables that have no title', async ({ page }) => {
  await page.route('**/tables/*', async (route) => {
    const response = await route.fetch();
    // An undefined title disappears from the JSON, so the menu has to fall back on the last part
    // of the table's path.
    await route.fulfill({ response, json: { ...(await response.json()), title: undefined } });
  });
  await page.goto('/#/n/25');
  await expect(rowsIn(page).first()).toBeVisible();
  await page.getByRole('link', { name: 'incident-table' }).click();
  // The number counts from zero, so 1 is the second table. The dollar sign is escaped because it
  // would mean the end of the text.
  await expect(page).toHaveURL(/incident-table;\$module=1/);
});

test('a dashboard with a menu says why it has none', async ({ page, platform }) => {
  // The path fits the requests for both tables, which leaves the menu without a single entry to
  // show.
  platform.state.faults.add({ path: 'tables/', status: 500, times: 99 });
  await page.goto('/#/n/25');
  await expect(page.getByRole('heading', { name: 'Server Error' })).toBeVisible();
  platform.state.faults.clear();
  await page.getByRole('button', { name: 'Retry' }).click();
  await expect(page.getByRole('link', { name: 'Inspections', exact: true })).toBeVisible();
  await expect(rowsIn(page).first()).toBeVisible();
});
