/*
 * Opens reports and the risk matrix with filters in the address, and checks that charts, address
 * and list agree. Failures are planted in the platform's list of faults, which outlives a single
 * request, so a test clears it before it presses Retry. Charts are read through their accessible
 * names, which carry the figures.
 */
import { rememberSignIn } from './earlier-visit.ts';
import { expect, test } from './test.ts';

test.beforeEach(({ platform }) => platform.reset());

test('reports follow the filters, and one that fails leaves the others', async ({ page, platform }) => {
  await rememberSignIn(page, platform.url);
  const path = '/reporting/default/harbour/charts/severity-ring/data';
  // The status says success but the body is a login page, so the report has to notice by the
  // content that it got no data.
  platform.state.faults.add({ path, status: 200, times: 9, contentType: 'text/html', body: '<p>Login</p>' });
  await page.goto('/#/n/30/custom/year;start=2020-01-01;end=2029-12-31;interval=monthly');
  const tile = (title: string) =>
    page.locator('kh-report').filter({ has: page.getByRole('heading', { name: title }) });
  const states = tile('How far inspections are').getByRole('img');
  await expect(states).toHaveAccessibleName(/Submitted: [1-9]/);
  // The whole label serves as a fingerprint of the wide period: it must change with the filter and
  // come back exactly on going back.
  const all = await states.getAttribute('aria-label');

  const retry = tile('The same as a ring').getByRole('button', { name: 'Retry' });
  await expect(retry).toBeVisible();
  platform.state.faults.clear();
  await retry.click();
  await expect(tile('The same as a ring').getByRole('img')).toBeVisible();

  await page.getByRole('button', { name: 'This Month' }).click();
  await expect(states).not.toHaveAccessibleName(all!);
  // `\1` demands that start and end lie in the same month, as in start=2024-03-01;end=2024-03-31.
  await expect(page).toHaveURL(/start=(\d{4}-\d\d)-01;end=\1-/);
  await page.goBack();
  await expect(states).toHaveAccessibleName(all!);

  await page.getByRole('button', { name: 'Filter', exact: true }).click();
  await page.locator('kn-drawer').getByText('Somebody is hurt').click();
  await page.keyboard.press('Escape');
  await expect(page.getByRole('button', { name: 'Remove How bad: Somebody is hurt' })).toBeVisible();
  await expect(page).toHaveURL(/;severity=injury;/);
});

test('reports that lack something say so, and look for it again', async ({ page, platform }) => {
  await rememberSignIn(page, platform.url);
  const { faults } = platform.state;
  faults.add({ path: 'collections/sites', status: 500, times: 99 });
  faults.add({ path: 'charts/severity-pie/config', status: 500, times: 99 });
  await page.goto('/#/n/30/custom/year;site=1;start=2020-01-01;end=2029-12-31;interval=monthly');
  const retry = page.getByRole('button', { name: 'Retry' });
  await expect(page.getByText('An error occurred when loading Site')).toBeVisible();
  // Asked for the number of a site, the service would count nothing.
  await expect(page.locator('kh-report')).toHaveCount(0);
  faults.clear();
  // Clearing the faults mends nothing that has already failed. The first Retry brings back the
  // site, and the report's own failure still shows until the second. The click also needs exactly
  // one such button on the page, as Playwright refuses an ambiguous one.
  await retry.click();
  // `\D` means that the filter shows the name of the site, not the number 1 from the address.
  await expect(page.getByRole('button', { name: /^Remove Site: \D/ })).toBeVisible();
  await expect(page.getByText('The platform is busy')).toBeVisible();
  await retry.click();
  await expect(page.getByRole('heading', { name: 'How bad they were' })).toBeVisible();
});

test('the risk matrix counts what its list shows, for any filter', async ({ page, platform }) => {
  await rememberSignIn(page, platform.url);
  const numbers = page.getByRole('table', { name: /Unmitigated/ }).locator('strong');
  const rows = page.getByRole('link', { name: /^RSK-/ });
  for (const [filter, count] of [
    ['riskEnterprise=Group', 16],
    ['unmitigatedRiskRatingStart=15;unmitigatedRiskRatingEnd=', 12],
  ] as const) {
    await page.goto(`/#/n/31/custom/custom-reports-risk-matrix;${filter}`);
    await expect(rows).toHaveCount(count);
    // An empty cell counts as 0, while a text that is no number makes the sum NaN, which never
    // equals the count.
    const sum = async () =>
      (await numbers.allTextContents()).reduce((total, text) => total + Number(text), 0);
    // The list being ready does not mean that the matrix is. As the counts differ, 16 and then 12,
    // figures left from the first filter cannot pass for the second.
    await expect.poll(sum).toBe(count);
  }
  await rows.first().click();
  await expect(page.getByRole('banner').getByRole('heading', { name: 'Risk assessment' })).toBeVisible();
});
