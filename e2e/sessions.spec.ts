import type { Page } from '@playwright/test';
import { choosingCompany } from './deployed-with.ts';
import {
  loginFormScreen,
  loginScreen,
  passwordChangeScreen,
  signOut,
  tenantSelectorScreen,
} from './screens/sign-in.ts';
import { expect, test } from './test.ts';

const inspection = '/#/form-data/inspections/7a1f2c9e-51f4-4c55-9d0e-0c6f3b1d2b03';

test.use(choosingCompany);

const isSignedIn = (page: Page) => expect(page.locator('kh-header')).toBeVisible();

async function signInTo(company: string, page: Page, username = 'inspector'): Promise<void> {
  const selector = tenantSelectorScreen(page);
  await selector.company.fill(company);
  await selector.next.click();
  await expect(loginScreen(page).withUsername).toBeVisible();
  await loginFormScreen(page).signIn(username);
  await isSignedIn(page);
}

test.beforeEach(async ({ platform, page }) => {
  platform.reset();
  await page.goto('/');
  await signInTo('north', page);
});

test('a tab keeps the tokens of its own company to itself, and ends no other session', async ({
  page,
  context,
  platform,
}) => {
  const workers = page.getByLabel('Workers on site');
  await page.clock.install();
  await page.goto(inspection);
  await workers.fill('13');

  const other = await context.newPage();
  await other.goto('/');
  await signOut(other);
  await other.getByRole('button', { name: 'Change Company' }).click();
  await signInTo('south', other);

  const token = await other.evaluate(() => localStorage.getItem('KnToken'));
  await page.clock.fastForward('00:16');
  await page.getByRole('dialog').getByRole('button', { name: 'Log out' }).click();
  await isSignedIn(page);
  await other.reload();
  await isSignedIn(other);
  expect(await other.evaluate(() => localStorage.getItem('KnToken'))).toBe(token);
  const hosts = platform.state.requests
    .filter(({ headers }) => headers['authorization'] === `Bearer ${token}`)
    .map(({ headers }) => String(headers['host']).split('.')[0]);
  expect([...new Set(hosts)]).toEqual(['south']);
});

/** As from an e-mail, in a page that starts anew. */
async function follow(page: Page, link: string): Promise<void> {
  await page.goto('about:blank');
  await page.goto(`/#/${link}`);
}

test('a link that proves nothing changes neither user nor company', async ({ page }) => {
  await follow(page, 'password-change?tenant=south&token=made-up');
  await expect(passwordChangeScreen(page).error).toContainText('Your Reset Password link is invalid');
  for (const link of ['identity-authorize?tenant=south&code=made-up', 'login/sso?code=made-up']) {
    await follow(page, link);
    await isSignedIn(page);
  }
  expect(await page.evaluate(() => localStorage.getItem('VeldraTenant'))).toBe('north');
});

test('a good link of another company leaves nothing of the former user', async ({ page, platform }) => {
  const { state } = platform;
  state.mailLink(state.user('supervisor')!, 'password-change', 'A new password');
  const token = new URL(state.mails[0].link).searchParams.get('token');
  await follow(page, `password-change?tenant=south&token=${token}`);
  await expect(passwordChangeScreen(page).newPassword).toBeVisible();
  const keys = ['VeldraTenant', 'KnToken', 'KnRefreshToken', 'KnUser', 'KnUserPermissions', 'VeldraProject'];
  const left = await page.evaluate((names) => names.map((name) => localStorage.getItem(name)), keys);
  expect(left).toEqual(['south', null, null, null, null, null]);
});
