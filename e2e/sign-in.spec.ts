/*
 * Tests the ways into the application: password, remembered user, forced or forgotten password
 * change, one-time codes, an identity provider, and the choice of project or company. Screen
 * objects do the typing and clicking, while the platform's state supplies mails, secrets and
 * planned failures. A loop then walks through the screens once per language, looking for
 * untranslated texts and, in English, for accessibility barriers. The platform is reset before
 * each test, because several of them change passwords or set up codes.
 */
import type { Page } from '@playwright/test';
import { demoPassword } from '../local-platform/content/users.ts';
import { oneTimeCode } from '../local-platform/one-time-code.ts';
import { findBarriers } from './barriers.ts';
import { choosingCompany } from './deployed-with.ts';
import { invite } from './invitation.ts';
import { incidentScreen, menu } from './screens/forms.ts';
import {
  identityProviderPage,
  loginFormScreen,
  loginScreen,
  mfaScreen,
  passwordChangeScreen,
  requestPasswordChangeScreen,
  selectProjectScreen,
  tenantSelectorScreen,
} from './screens/sign-in.ts';
import { expect, test } from './test.ts';

const newPassword = 'harbour-at-dawn-7';
/**
 * Returns the promise of the assertion, so it has no effect on the test unless it is awaited.
 */
const isSignedIn = (page: Page) => expect(page.locator('kh-header')).toBeVisible();

test.beforeEach(async ({ platform, page }) => {
  platform.reset();
  // The list of breached passwords is no part of the platform.
  await page.route('https://api.pwnedpasswords.com/**', (route) => route.fulfill({ body: '' }));
});

test('a wrong password is refused, the right one lets in, also after a reload', async ({ page, faults }) => {
  await loginScreen(page).open();
  await loginScreen(page).withUsername.click();
  await loginFormScreen(page).signIn('inspector', 'wrong');
  await expect(loginScreen(page).error).toHaveText('Invalid username or password');
  await loginFormScreen(page).signIn('inspector');
  await isSignedIn(page);
  // The sign-in has to outlive the page, not just its memory.
  await page.reload();
  await isSignedIn(page);
  // The browser itself reports the refusal.
  expect(faults).toEqual([expect.stringContaining('400')]);
});

test('nobody waits for scripts after signing in', async ({ page }) => {
  const form = loginFormScreen(page);
  // The service worker comes after them.
  const isReady = page.waitForEvent('console', (message) => message.text().includes('Service Worker'));
  // The wait for the console message is already running here. Started after opening, it could miss
  // a message that comes during loading.
  await form.open();
  await form.username.fill('inspector');
  await form.password.fill(demoPassword);
  await isReady;
  // From here on a script that is still needed cannot arrive, so the sign-in and the incident form
  // must get by with what is already loaded.
  await page.route('**/*.js', (route) => route.abort());
  await form.login.click();
  await menu(page).open('Safety', 'Incident report');
  await expect(incidentScreen(page).title).toBeVisible();
});

test('whom an address sends to the sign-in finds the way back out', async ({ page }) => {
  for (const address of ['/#/people', '/password-change?tenant=default&token=spent']) {
    // Gives the history a known entry before the application. A redirect that added an entry of
    // its own would make one step back end inside the application, not here.
    await page.goto('about:blank');
    await page.goto(address);
    if (address.includes('token')) await page.getByRole('button', { name: 'Login' }).click();
    await expect(loginScreen(page).withUsername).toBeVisible();
    await page.goBack();
    await expect(page).toHaveURL('about:blank');
  }
});

test('a remembered user only types the password', async ({ page }) => {
  const form = loginFormScreen(page);
  await form.open();
  await form.rememberMeLabel.click();
  await form.signIn('supervisor');
  // This user can open several projects and so lands on the choice of project, which offers a way
  // to log out.
  await selectProjectScreen(page).logout.click();
  await loginScreen(page).rememberedUser('supervisor').click();
  await expect(form.username).toHaveValue('supervisor');
  await expect(form.rememberMe).toBeChecked();
  await expect(form.password).toBeFocused();
});

test('who must change the password does so before anything else', async ({ page }) => {
  await loginFormScreen(page).signIn('newcomer');
  const screen = passwordChangeScreen(page);
  await expect(screen.newPassword).toBeVisible();
  // The old password is not asked for again, yet the platform still compares it with the new one,
  // as the next steps show.
  await expect(screen.oldPassword).toBeHidden();
  await screen.newPassword.fill('veldra-demo-1');
  await screen.change.click();
  await expect(screen.error).toHaveText('New password cannot be same as old');
  await screen.newPassword.fill(newPassword);
  await screen.change.click();
  await isSignedIn(page);
});

test('a forgotten password is replaced by way of an e-mail, whose link works once', async ({
  page,
  platform,
}) => {
  await loginFormScreen(page).open();
  await loginFormScreen(page).forgotten.click();
  const request = requestPasswordChangeScreen(page);
  // Until it shows, the field for the name is that of the sign-in.
  await expect(request.request).toBeVisible();
  // The blanks around the name are deliberate: they must not keep the mail from being sent.
  await request.username.fill(' inspector ');
  await request.request.click();
  await expect(request.done).toBeVisible();

  // Takes path and query without the host, so that the link opens at the address under test.
  const { pathname, search } = new URL(platform.state.mails[0].link);
  await page.goto(pathname + search);
  const screen = passwordChangeScreen(page);
  await screen.newPassword.fill(newPassword);
  await screen.change.click();
  // The change does not sign the user in. It leads back to the login, where the new password has
  // to work.
  await expect(loginScreen(page).heading).toHaveText('Harbour Works');
  await loginFormScreen(page).signIn('inspector', newPassword);
  await isSignedIn(page);

  // The same link a second time: now there is an error and no field to type in.
  await page.goto(pathname + search);
  await expect(screen.error).toContainText('Your Reset Password link is invalid');
  await expect(screen.newPassword).toBeHidden();
});

test('one-time codes are set up once, and asked for from then on', async ({ page, browser, platform }) => {
  const screen = mfaScreen(page);
  await loginFormScreen(page).signIn('enrolling');
  // Five digits are one short of a full code, and the refusal leaves the screen ready for another
  // try.
  await screen.code.fill('12345');
  await screen.verify.click();
  await expect(loginScreen(page).error).toHaveText('Invalid MFA Code');
  // It ran out on the way.
  const refusal = { error: 'invalid_grant', error_description: 'Too late' };
  // Makes the platform refuse a correct code once. The attempt after it succeeds, so the fault is
  // used up by a single request.
  platform.state.faults.add({ method: 'POST', path: '/oauth', status: 400, body: refusal });
  const secret = (await screen.secret.textContent())!;
  await screen.code.fill(oneTimeCode(secret));
  await screen.verify.click();
  await expect(loginScreen(page).error).toHaveText('Too late');
  // Calculated again, since such codes are valid for a short time. The secret stays the same after
  // a refusal.
  await screen.code.fill(oneTimeCode(secret));
  await screen.verify.click();
  await isSignedIn(page);

  // A page made by the browser gets a context of its own, so nothing stored by the first sign-in
  // helps here.
  const other = await browser.newPage({ baseURL: new URL(page.url()).origin });
  await loginFormScreen(other).signIn('enrolling');
  // The secret is not read from the screen this time but from the platform, which kept it when the
  // codes were set up.
  await mfaScreen(other).code.fill(oneTimeCode(platform.state.user('enrolling')!.mfaSecret!));
  await mfaScreen(other).verify.click();
  await isSignedIn(other);
  await other.close();
});

test('an identity provider signs the user in, or sends back who refuses', async ({ page }) => {
  const login = loginScreen(page);
  await login.open();
  await login.withProvider('Okta').click();
  // Refusing leads back to the login with a message, and the same button must then work for a
  // second attempt.
  await identityProviderPage(page).refuse.click();
  await expect(login.error).toHaveText('You refused to sign in');
  await login.withProvider('Okta').click();
  await identityProviderPage(page).signInAs('inspector').click();
  await isSignedIn(page);
});

test('who may open several projects chooses one', async ({ page }) => {
  await loginFormScreen(page).signIn('supervisor');
  const screen = selectProjectScreen(page);
  // Going on without a choice has to give a message instead of opening some project.
  await screen.go.click();
  await expect(page.getByText('Please select a project')).toBeVisible();
  await screen.project.selectOption({ index: 2 });
  await screen.go.click();
  await isSignedIn(page);
});

test('a platform out of reach can be asked again', async ({ page, platform }) => {
  // The fault hits the first request for the settings. Retry then gets the real ones, which must
  // also clear the error.
  platform.state.faults.add({ path: '/v0/settings', status: 503 });
  const login = loginScreen(page);
  await login.open();
  await page.getByRole('button', { name: 'Retry' }).click();
  await expect(login.heading).toHaveText('Harbour Works');
  await expect(login.error).toBeEmpty();
});

for (const language of ['en', 'it', 'ru', 'pt-BR']) {
  test(`every screen speaks to everybody in ${language}`, async ({ page, platform, faults }) => {
    test.slow();
    await page.emulateMedia({ reducedMotion: 'reduce' });
    // Runs before the page's own scripts on each navigation, so the language also holds after the
    // later calls of goto.
    await page.addInitScript((code) => localStorage.setItem('KnLanguage', code), language);
    // Found by class, as the label differs from language to language.
    const submit = page.locator('form .kn-button:not(.tertiary)');

    // Waits for the screen first, since the text of a page still loading would prove nothing. The
    // pattern finds keys shown in place of their translation: "log_in" matches at "g_i", while
    // ordinary words have no underscore between letters.
    async function check(screen: string): Promise<void> {
      await expect(page.locator(screen).first()).toBeVisible();
      expect(await page.locator('body').innerText()).not.toMatch(/[a-z]_[a-z]/);
      // What a screen is made of is the same in every language.
      if (language === 'en') expect(await findBarriers(page)).toEqual([]);
    }

    async function signIn(username: string): Promise<void> {
      await page.goto('/#/login/form');
      await page.locator('input[name=username]').fill(username);
      await page.locator('input[name=password]').fill(demoPassword);
      await submit.click();
    }

    // Waits for the address to end in login, so that the next goto does not overtake the logout.
    async function logout(): Promise<void> {
      await page.locator('form .tertiary').click();
      await expect(page).toHaveURL(/login$/);
    }

    await loginScreen(page).open();
    await check('kv-login .option');
    await page.locator('nav .kn-action').first().click();
    await check('kv-contact-info-modal dd');
    await page.keyboard.press('Escape');
    await page.goto('/#/login/form');
    // Sending the empty form is the quickest way to its error message.
    await submit.click();
    await check('kv-login-form .error');
    await page.goto('/#/login/request-password-change');
    await page.locator('kv-request-password-change input').fill('inspector');
    await submit.click();
    await check('kv-request-password-change h1');
    await signIn('supervisor');
    await check('kv-select-project select');
    await logout();
    await signIn('enrolling');
    await check('kv-mfa img');
    await logout();
    await signIn('newcomer');
    // Too short on purpose, to bring up the error in the language under test.
    await page.locator('kv-password-change input').fill('short');
    await submit.click();
    await check('kv-password-change .kn-error');
    await page.goto(invite(platform));
    await submit.click();
    await check('kv-complete-registration .kn-error');
    expect(faults).toEqual([]);
  });
}

test.describe('without a company of its own', () => {
  test.use(choosingCompany);

  test('the application asks for it first', async ({ page }) => {
    await loginScreen(page).open();
    const selector = tenantSelectorScreen(page);
    await selector.company.fill('Default');
    await selector.next.click();
    await expect(loginScreen(page).heading).toHaveText('Harbour Works');
    await page.getByRole('button', { name: 'Change Company' }).click();
    // Typed as "Default" and shown in lower case, so the name is normalised before it is kept.
    await expect(selector.company).toHaveValue('default');
  });

  test('a link cannot send it to another host', async ({ page, baseURL, platform }) => {
    const hosts = new Set<string>();
    // Listens before the first navigation, so that the requests of the start count too.
    page.on('request', (request) => hosts.add(new URL(request.url()).origin));
    // The %2F decodes to a slash, which makes the tenant read like a complete host name.
    await page.goto('/#/login?iss=x&tenant=evil.test%2F');
    await expect(tenantSelectorScreen(page).company).toBeVisible();
    // Compares the whole set, so one request to a third origin fails the test. Both sides are
    // sorted because the order of requests does not matter.
    expect([...hosts].sort()).toEqual([baseURL, platform.url].sort());
  });
});
