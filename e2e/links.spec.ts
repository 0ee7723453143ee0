import type { Page } from '@playwright/test';
import { demoPassword } from '../local-platform/content/users.ts';
import { choosingCompany } from './deployed-with.ts';
import { rememberSignIn } from './earlier-visit.ts';
import { install } from './install.ts';
import { test as mortalTest } from './mortal-test.ts';
import { incidentScreen } from './screens/forms.ts';
import { loginFormScreen, loginScreen, tenantSelectorScreen } from './screens/sign-in.ts';
import { expect, test } from './test.ts';

const record = 'form-data/inspections/7a1f2c9e-51f4-4c55-9d0e-0c6f3b1d2b03';

/** What a link asks before it leads away. */
const question = (page: Page, title: string) => {
  const dialog = page.getByRole('dialog', { name: title }).last();
  return { dialog, answer: (name: string) => dialog.getByRole('button', { name, exact: true }).click() };
};
const otherProject = "You're not logged into the correct Project";
const otherCompany = "You're not logged into the correct Company";

test.beforeEach(({ platform }) => platform.reset());

test('a link into another project asks, and loses nothing that was typed', async ({ page, platform }) => {
  const form = incidentScreen(page);
  const link = `/#/e/Default/harbour/${record}`;
  const { dialog, answer } = question(page, otherProject);
  await rememberSignIn(page, platform.url, { username: 'admin', project: 'depot' });
  await form.open('n/1/incident-report');
  await form.title.fill('A plank fell');

  await page.goto(link);
  await expect(dialog).toContainText('switch to Harbour Bridge');
  await page.goto('/#/e/default/harbour/sites/3');
  await expect(dialog).toBeVisible();
  await page.goBack();
  await expect(dialog).toBeVisible();
  await expect(page.getByRole('dialog')).toHaveCount(1);
  await answer('Cancel');
  await expect(form.title).toHaveValue('A plank fell');
  await expect(page).toHaveURL('/#/n/1/incident-report');

  // The user may not open this one.
  await page.goto('/#/e/default/ferry/sites/3');
  await expect(page.getByText('No project found')).toBeVisible();
  await expect(dialog).toBeHidden();
  await expect(form.title).toHaveValue('A plank fell');

  await page.goto(link);
  await answer('Confirm');
  await question(page, 'Leave Without Saving').answer('Leave');
  await expect(page.getByLabel('Workers on site')).toBeVisible();
  await expect(page).toHaveURL(`/#/${record}`);
  await page.getByRole('button', { name: 'Menu' }).click();
  await expect(page.getByRole('button', { name: 'Safety' })).toBeVisible();
});

test('a link that had to wait for the network stands in no way back', async ({ page, platform }) => {
  await rememberSignIn(page, platform.url);
  const before = page.url();
  const structure = '**/structure';
  await page.route(structure, (route) => route.abort());
  await page.goto('/#/e/default/harbour/n/11');
  const retry = page.getByRole('button', { name: 'Retry' }).last();
  await expect(retry).toBeVisible();
  await page.unroute(structure);
  await retry.click();
  await expect(page.getByRole('banner').getByRole('heading', { name: 'Site handbook' })).toBeVisible();
  await page.goBack();
  await expect(page).toHaveURL(before);
});

test('a link leads to a page that was published since the start', async ({ page, platform }) => {
  await page.clock.install();
  await rememberSignIn(page, platform.url);
  await page.goto('/#/n/11');
  const heading = (name: string) => page.getByRole('banner').getByRole('heading', { name });
  await expect(heading('Site handbook')).toBeVisible();
  const news = { nodeId: '99', type: 'View', name: 'New today', definitionIdentifier: 'contacts' };
  const structure = { nodeId: '0', type: 'Empty', children: [news] };
  await fetch(`${platform.url}/_local/projects/harbour`, {
    method: 'PATCH',
    body: JSON.stringify({ structure }),
  });
  await page.clock.runFor(60_000);
  await page.goto('/#/e/default/harbour/n/99');
  await expect(heading('New today')).toBeVisible();
  await page.getByRole('button', { name: 'Menu' }).click();
  await expect(page.getByRole('navigation').getByRole('link', { name: 'New today' })).toBeVisible();
});

test('a link to the record that is open leaves what was typed', async ({ page, platform }) => {
  const workers = page.getByLabel('Workers on site');
  await rememberSignIn(page, platform.url, { username: 'admin' });
  await page.goto(`/#/${record}`);
  await workers.fill('13');
  const links = ['', 'e/default/harbour/'].flatMap((way) => [
    `/#/${way}${record}`,
    `/#/${way}${record}?utm=1`,
  ]);
  for (const link of links) {
    await page.goto(link);
    await expect(page).toHaveURL(({ hash }) => hash.startsWith(`#/${record}`));
    await expect(page.getByRole('dialog')).toBeHidden();
    await expect(workers).toHaveValue('13');
  }
});

mortalTest(
  'without a network, a link opens another project that is on the device',
  async ({ start, platform }) => {
    mortalTest.slow();
    const { page } = await start();
    const { answer } = question(page, otherProject);
    const heading = (name: string) => page.getByRole('banner').getByRole('heading', { name });
    await install(page, platform.url);
    await page.goto(`/#/e/default/harbour/${record}`);
    await answer('Confirm');
    await expect(heading('Site inspection')).toBeVisible();

    await page.context().setOffline(true);
    await page.goto('/#/e/default/ferry/sites/3');
    await answer('Confirm');
    await expect(heading('West tower')).toBeVisible();
    await page.goto(`/#/e/default/harbour/${record}`);
    await answer('Confirm');
    await question(page, 'No Internet').answer('Cancel');
    await expect(heading('Harbour Bridge')).toBeVisible();
  },
);

test.describe('with several companies', () => {
  test.use(choosingCompany);

  async function signIn(page: Page): Promise<void> {
    const form = loginFormScreen(page);
    await loginScreen(page).withUsername.click();
    await form.username.fill('inspector');
    await form.password.fill(demoPassword);
    await form.login.click();
    await expect(page.getByLabel('Workers on site')).toBeVisible();
  }

  test('a link into another company signs out only who can sign in there, and leads on', async ({ page }) => {
    await page.goto(`/#/e/north/harbour/${record}`);
    await tenantSelectorScreen(page).next.click();
    await signIn(page);

    await page.context().setOffline(true);
    await page.goto(`/#/e/South/harbour/${record}`);
    await question(page, otherCompany).answer('Confirm');
    const retry = question(page, 'No Internet');
    await expect(retry.dialog).toBeVisible();
    await page.context().setOffline(false);
    await retry.answer('Retry');
    await expect(page.getByText('Please log in to Company south to proceed')).toBeVisible();
    await signIn(page);
    expect(await page.evaluate(() => localStorage.getItem('VeldraTenant'))).toBe('south');
  });
});
