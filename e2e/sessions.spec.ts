/*
 * Tests who is signed in, and at which company, when windows share one browser's storage. In the
 * first group users choose a company, and each test starts signed in at north; in the second an
 * identity provider signs them in. Several tests act in one window and then check another, along
 * with what localStorage holds and what the platform received or saved.
 */
import type { Page } from '@playwright/test';
import { choosingCompany, deployedWith } from './deployed-with.ts';
import {
  identityProviderPage,
  loginFormScreen,
  loginScreen,
  passwordChangeScreen,
  selectProjectScreen,
  signOut,
  tenantSelectorScreen,
} from './screens/sign-in.ts';
import { expect, test } from './test.ts';

const inspection = '/#/form-data/inspections/7a1f2c9e-51f4-4c55-9d0e-0c6f3b1d2b03';

const isSignedIn = (page: Page) => expect(page.locator('kh-header')).toBeVisible();

async function signInTo(company: string, page: Page, username = 'inspector'): Promise<void> {
  const selector = tenantSelectorScreen(page);
  await selector.company.fill(company);
  await selector.next.click();
  // The login form is opened by its address next, so the choice of the company must have gone
  // through before the page moves on.
  await expect(loginScreen(page).withUsername).toBeVisible();
  await loginFormScreen(page).signIn(username);
  await isSignedIn(page);
}

test.describe('where users choose their company', () => {
  test.use(choosingCompany);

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
    // The clock is replaced before the page loads, so that its timers run on it and can be moved
    // ahead below.
    await page.clock.install();
    await page.goto(inspection);
    await workers.fill('13');

    const other = await context.newPage();
    await other.goto('/');
    await signOut(other);
    await other.getByRole('button', { name: 'Change Company' }).click();
    await signInTo('south', other);

    const token = await other.evaluate(() => localStorage.getItem('KnToken'));
    // Jumps 16 seconds ahead, written as minutes and seconds; the dialog must have come up by
    // then.
    await page.clock.fastForward('00:16');
    await page.getByRole('dialog').getByRole('button', { name: 'Log out' }).click();
    await isSignedIn(page);
    await other.reload();
    await isSignedIn(other);
    // The same token after a reload shows that logging out in the first window did not end this
    // session.
    expect(await other.evaluate(() => localStorage.getItem('KnToken'))).toBe(token);
    // Collects where the other window's token was sent, by the first part of the host:
    // south.localhost would count as south. A single request that carried it to north would add a
    // second name.
    const hosts = platform.state.requests
      .filter(({ headers }) => headers['authorization'] === `Bearer ${token}`)
      .map(({ headers }) => String(headers['host']).split('.')[0]);
    expect([...new Set(hosts)]).toEqual(['south']);
  });

  test('what is saved in a window that was left open goes into the account of nobody else', async ({
    page,
    context,
    platform,
  }) => {
    await page.goto('/#/user-profile');
    await page.getByLabel('Phone', { exact: true }).fill('+39 333 0000000');
    const other = await context.newPage();
    await other.goto('/');
    await signOut(other);
    await loginFormScreen(other).signIn('contractor');
    await expect(selectProjectScreen(other).project).toBeVisible();

    await page.getByRole('button', { name: 'Save' }).click();
    const question = page.getByRole('dialog');
    await expect(question).toContainText('Your session has ended.');
    await question.getByRole('button', { name: 'Cancel' }).click();
    // An array lets the locator match several elements; a plain string would fail as soon as both
    // a status and an alert were there.
    await expect(page.getByRole('status').or(page.getByRole('alert'))).toContainText([
      'Your session has ended.',
    ]);
    // What was typed must survive the refusal, since it is saved later without being entered
    // again.
    await expect(page.getByLabel('Phone', { exact: true })).toHaveValue('+39 333 0000000');
    const phones = () => ['inspector', 'contractor'].map((name) => platform.state.user(name)!.phone);
    expect(phones()).not.toContain('+39 333 0000000');

    // Once the same person has signed in again, everything goes on.
    await selectProjectScreen(other).logout.click();
    await expect(loginScreen(other).withUsername).toBeVisible();
    await loginFormScreen(other).signIn('inspector');
    await isSignedIn(other);
    await page.getByRole('button', { name: 'Save' }).click();
    await expect.poll(() => phones()[0]).toBe('+39 333 0000000');
  });

  /** As from an e-mail, in a page that starts anew. */
  async function follow(page: Page, link: string): Promise<void> {
    // From a page of the app a new hash would not reload anything; the blank page in between
    // forces a full start.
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
    const keys = [
      'VeldraTenant',
      'KnToken',
      'KnRefreshToken',
      'KnUser',
      'KnUserPermissions',
      'VeldraProject',
    ];
    // The function runs in the browser and cannot see the list, so it is passed along. The values
    // keep its order: the company first, then five that must be gone.
    const left = await page.evaluate((names) => names.map((name) => localStorage.getItem(name)), keys);
    expect(left).toEqual(['south', null, null, null, null, null]);
  });
});

test.describe('with an identity provider of its own', () => {
  const providerLoginLabel = 'Sign in with the works';
  test.use(
    deployedWith((environment, { url }) => {
      const authorizationEndpoint = `${url}/identity/2/authorize`;
      environment['authProvider'] = { authorizationEndpoint, providerLoginLabel };
    }),
  );

  test('a step back from there leads to where the visitor came from', async ({ page }) => {
    const former = '/assets/start-page/start-page.css';
    await page.goto(former);
    await page.goto('/');
    await identityProviderPage(page).signInAs('inspector').waitFor();
    await page.goBack();
    // The start page sent the browser on to the provider. One step back reaches the former address
    // only if that start page left no entry in the history.
    await expect(page).toHaveURL(former);
  });

  test('a sign-out holds in each window, until somebody presses the button', async ({ page, context }) => {
    const signIn = identityProviderPage(page).signInAs('inspector');
    const button = page.getByRole('button', { name: providerLoginLabel });
    await page.goto('/');
    await signIn.click();
    await isSignedIn(page);
    const other = await context.newPage();
    await other.goto('/');
    await signOut(other);
    // Both windows are checked before each reload or visit, so neither the sign-out nor the steps
    // before a check may lead back to the provider unasked. The click after the loop waits for the
    // button once more.
    for (const again of [() => other.reload(), () => page.reload(), () => page.goto('/#/people')]) {
      await expect(button).toBeVisible();
      await expect(other.getByRole('button', { name: providerLoginLabel })).toBeVisible();
      await again();
    }
    await button.click();
    await signIn.click();
    await isSignedIn(page);
  });
});
