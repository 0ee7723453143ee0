/*
 * Serves one build under changing version numbers and checks when the application demands or
 * fetches a newer one. The tests share `version` with the server, which calls the change below
 * whenever it reads an HTML file. So the number has to be set before the page loads that shall see
 * it, and a reload picks up a new one without another server.
 */
import { deployedWith } from './deployed-with.ts';
import { rememberSignIn } from './earlier-visit.ts';
import { incidentScreen } from './screens/forms.ts';
import { expect, test } from './test.ts';

/** Of the build that the server has at present. */
let version: string;

test.use(
  deployedWith((environment) => {
    environment['version'] = version;
  }),
);

test('a build that may be used no more goes on until the new one is there, and then makes way for it', async ({
  page,
  platform,
}) => {
  platform.reset();
  platform.state.content.settings['appInfo'] = { minVersion: '2.5.0' };
  version = '2.4.5';
  await rememberSignIn(page, platform.url);
  // A reload has brought the same build again.
  await page.evaluate(() => localStorage.setItem('KnForcedUpdateRequest', '2.5.0'));
  await page.goto('/');
  await page.getByRole('link', { name: 'what goes wrong' }).click();
  await expect(incidentScreen(page).title).toBeVisible();
  const demand = page.getByRole('dialog', { name: 'Update Required' });
  await expect(demand).toBeHidden();

  // The open page still runs as 2.4.5; only a page loaded from here on is told the new number.
  version = '2.5.0';
  await page.goBack();
  await expect(demand).toBeVisible();
  await demand.getByRole('button', { name: 'Update' }).click();
  await expect(page.getByRole('banner')).toBeVisible();
  await expect(demand).toBeHidden();
});

test('a new build that is required comes by itself between two screens', async ({ page, platform }) => {
  platform.reset();
  platform.state.content.settings['appInfo'] = { minVersion: '2.5.0' };
  version = '2.4.5';
  await rememberSignIn(page, platform.url);
  await page.goto('/');
  const link = page.getByRole('link', { name: 'what goes wrong' });
  await expect(link).toBeVisible();

  version = '2.5.0';
  // Waiting begins before the click, or a quick restart could be over unnoticed.
  const restart = page.waitForEvent('domcontentloaded');
  await link.click();
  await restart;
  await expect(incidentScreen(page).title).toBeVisible();
});
