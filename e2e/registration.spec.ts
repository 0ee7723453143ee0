/*
 * Follows invited people from their link to a signed-in project, and checks three sources: the
 * screen, the platform's record of users and requests, and the session that the device stores.
 * Counting the registration requests shows that none is sent needlessly or twice. The platform is
 * reset before each test, so a link that was used up works again for the next one. Network
 * failures are planted in the platform's list of faults and cleared when they have served.
 */
import type { Page } from '@playwright/test';
import { oneTimeCode } from '../local-platform/one-time-code.ts';
import type { RunningPlatform } from '../local-platform/platform.ts';
import { rememberSignIn } from './earlier-visit.ts';
import { invite } from './invitation.ts';
import { followLink, playPhone } from './native-phone.ts';
import { loginFormScreen, mfaScreen, registrationScreen, signOut } from './screens/sign-in.ts';
import { expect, test } from './test.ts';

/**
 * Its 17 characters pass the minimum of 12, which "just-eleven" misses by one.
 */
const password = 'harbour-at-dawn-7';
const isSignedIn = (page: Page) => expect(page.locator('kh-header')).toBeVisible();

test.beforeEach(async ({ platform, page }) => {
  platform.reset();
  // The list of breached passwords is no part of the platform.
  await page.route('https://api.pwnedpasswords.com/**', (route) => route.fulfill({ body: '' }));
});

/** How often somebody has tried to register. */
const saves = ({ state }: RunningPlatform) =>
  state.requests.filter(({ method, path }) => method === 'PUT' && path === '/v0/me').length;

/** Who is signed in, as far as the device knows. */
const readSession = (page: Page) =>
  page.evaluate(() => {
    // Needs somebody to be signed in: with nothing stored, JSON.parse yields null and taking the
    // name from it throws.
    const { username } = JSON.parse(localStorage.getItem('KnUser')!) as { username: string };
    return { username, token: localStorage.getItem('KnToken') };
  });

test('who is invited chooses a name and a password and stands in the project, once', async ({
  page,
  platform,
}) => {
  const link = invite(platform);
  const screen = registrationScreen(page);
  await page.goto(link);
  await expect(screen.email).toHaveValue('ines@harbour-works.example');
  await expect(screen.email).toBeDisabled();
  await expect(screen.username).toBeEmpty();
  await screen.fill('ada', 'just-eleven');
  await page.keyboard.press('Enter');
  await expect(page.getByText('at least 12 characters')).toBeVisible();
  await screen.fill('admin', password);
  await page.keyboard.press('Enter');
  await expect(screen.error).toHaveText('The username admin is taken');
  await expect(screen.password).toBeFocused();
  // Only the taken name reached the platform; the short password was stopped on the page.
  expect(saves(platform)).toBe(1);

  await screen.username.fill('ines');
  await page.keyboard.press('Enter');
  // A second press while the first is under way must not register twice: the count goes from 1 to
  // 2, not to 3.
  await page.keyboard.press('Enter');
  await isSignedIn(page);
  expect(saves(platform)).toBe(2);
  // The test typed neither first nor last name, so these must already belong to the invitation.
  expect(platform.state.user('ines')).toMatchObject({ firstName: 'Ines', lastName: 'Iversen', password });

  await page.goto(link);
  await expect(screen.error).toContainText('Your Registration link is invalid');
  await expect(screen.complete).toBeHidden();
  await page.goto('/');
  await signOut(page);
  await loginFormScreen(page).signIn('ines', password);
  await isSignedIn(page);
});

test('whoever is signed in stays so until somebody else has registered', async ({ page, platform }) => {
  // Makes the second factor compulsory, so that registering leads on to the screen with the
  // secret.
  platform.state.user('invitation_7d1c')!.isMfaOptional = false;
  await playPhone(page);
  await rememberSignIn(page, platform.url, { username: 'supervisor' });
  const before = await readSession(page);
  await page.goto('/');
  await isSignedIn(page);
  const screen = registrationScreen(page);
  await followLink(page, '/complete-registration?tenant=default&token=made-up');
  await expect(screen.error).toContainText('Your Registration link is invalid');
  await followLink(page, invite(platform));
  await screen.fill('ines', password);
  // Neither the invalid link nor a filled form has touched the supervisor's session; name and
  // token are both compared.
  expect(await readSession(page)).toEqual(before);
  await screen.complete.click();

  const secret = (await mfaScreen(page).secret.textContent())!;
  // The device already holds the new name here, before the one-time code has been entered.
  expect((await readSession(page)).username).toBe('ines');
  await mfaScreen(page).code.fill(oneTimeCode(secret));
  await mfaScreen(page).verify.click();
  await isSignedIn(page);
});

test('a network that fails at any moment costs nothing that was typed', async ({ page, platform }) => {
  const { faults } = platform.state;
  const screen = registrationScreen(page);
  const isLost = 'Please check your connectivity, and try again.';
  faults.add({ path: '/v0/me', drop: 'before', times: 4 });
  await page.goto(invite(platform));
  await expect(screen.error).toContainText(isLost);
  faults.clear();
  await page.getByRole('button', { name: 'Retry' }).click();
  await screen.fill('ines', password);

  // The platform registers her, and nobody hears of it.
  faults.add({ method: 'PUT', path: '/v0/me', drop: 'after', times: 2 });
  // With the sign-in cut off as well, the application cannot find out that the registration went
  // through, and has to keep what was typed.
  faults.add({ path: '/oauth', drop: 'before', times: 9 });
  await screen.complete.click();
  await expect(screen.error).toHaveText(isLost);
  await expect(screen.username).toHaveValue('ines');
  faults.clear();
  // Her password proves it, after a while; then only the sign-in fails.
  faults.add({ path: '/oauth', delay: 2000 });
  faults.add({ path: '/oauth', status: 503 });
  await screen.complete.click();
  await expect(screen.error).toHaveText('The platform is busy. Please try again in a minute.');
  await expect(screen.complete).toBeFocused();
  const before = saves(platform);
  await screen.complete.click();
  await isSignedIn(page);
  // The last click only signs in. Another PUT would try to register somebody who is registered
  // already.
  expect(saves(platform)).toBe(before);
  expect(platform.state.user('ines')).toMatchObject({ password });
});

test.describe('an invited Italian', () => {
  test.use({ locale: 'it-IT' });

  test('reads what the fields are called', async ({ page, platform }) => {
    await page.goto(invite(platform));
    await expect(page.getByLabel('Nome utente')).toBeVisible();
  });
});
