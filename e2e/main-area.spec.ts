import { rememberSignIn } from './earlier-visit.ts';
import { expect, test } from './test.ts';

test.beforeEach(({ platform }) => platform.reset());

test('a reload leads back to the same page of the project', async ({ page, platform, faults }) => {
  await rememberSignIn(page, platform.url);
  await page.goto('/#/error;type=4');
  await expect(page.getByText('Content not found')).toBeVisible();
  await page.reload();
  await expect(page.getByText('Content not found')).toBeVisible();
  await expect(page).toHaveTitle('LOCALHOST: Harbour Bridge');
  expect(faults).toEqual([]);
});
