import { rememberSignIn } from './earlier-visit.ts';
import { expect, test } from './test.ts';

test('reports follow the filters, and one that fails leaves the others', async ({ page, platform }) => {
  await rememberSignIn(page, platform.url);
  const path = '/reporting/default/harbour/charts/severity-ring/data';
  platform.state.faults.add({ path, status: 200, times: 1, contentType: 'text/html', body: '<p>Login</p>' });
  await page.goto('/#/n/30/custom/year;start=2020-01-01;end=2029-12-31;interval=monthly');
  const tile = (title: string) =>
    page.locator('kh-report').filter({ has: page.getByRole('heading', { name: title }) });
  const states = tile('How far inspections are').getByRole('img');
  await expect(states).toHaveAccessibleName(/Submitted: [1-9]/);
  const all = await states.getAttribute('aria-label');

  await tile('The same as a ring').getByRole('button', { name: 'Retry' }).click();
  await expect(tile('The same as a ring').getByRole('img')).toBeVisible();

  await page.getByRole('button', { name: 'This Month' }).click();
  await expect(states).not.toHaveAccessibleName(all!);
  await expect(page).toHaveURL(/start=(\d{4}-\d\d)-01;end=\1-/);
  await page.goBack();
  await expect(states).toHaveAccessibleName(all!);
});
