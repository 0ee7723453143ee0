/*
 * Tests a register of who is on which site, from signing in to signing out. Each test first
 * remembers a user, then works through the object that register builds around a page, and compares
 * the page with what the platform has stored. The stories cover a stay over midnight, a prefilled
 * link, work without a network and two devices that close the same stay. The platform is reset
 * before each test, so stays from one story do not show up in the next.
 */
import type { BrowserContext, Page } from '@playwright/test';
import type { RunningPlatform } from '../local-platform/platform.ts';
import { rememberSignIn } from './earlier-visit.ts';
import { storedForms } from './screens/forms.ts';
import { expect, test } from './test.ts';

/**
 * Locators look elements up anew at each use, so one object stays valid over reloads and
 * navigation, and can be built before the page is open.
 */
const register = (page: Page) => {
  const screen = {
    open: () => page.goto('/#/n/17/custom/sign-in'),
    site: page.getByRole('combobox', { name: 'Site' }),
    arrive: page.getByRole('button', { name: 'Sign in', exact: true }),
    leave: page.getByRole('button', { name: 'Sign out', exact: true }),
    /** Stands in the list while the user is on a site. */
    departure: page.getByRole('link', { name: /^Sign Out/ }),
    arrival: page.getByRole('button', { name: 'Sign In', exact: true }),
    stays: page.getByRole('list', { name: 'History' }).getByRole('listitem'),
    // Returns right after the click, without waiting for a result. Callers check departure or
    // another sign of success themselves.
    async signIn(site: string) {
      await screen.site.fill(site);
      await page.getByRole('option', { name: site }).click();
      await screen.arrive.click();
    },
    // The link leads to the form, and the button there closes the stay. Waiting for arrival keeps
    // the next step from starting before the sign-out is through.
    async signOut() {
      await screen.departure.click();
      await screen.leave.click();
      await expect(screen.arrival).toBeVisible();
    },
  };
  return screen;
};

test.beforeEach(({ platform }) => platform.reset());

test('a stay over midnight names both days', async ({ page, platform }) => {
  await rememberSignIn(page, platform.url);
  // setHours returns milliseconds. Ten minutes are 600,000 of them, so the stay begins at 11:50 PM
  // yesterday and ends at 12:10 AM today.
  const midnight = new Date().setHours(0, 0, 0, 0);
  await page.clock.setFixedTime(midnight - 10 * 60_000);
  const screen = register(page);
  // Who is nowhere yet comes straight to the form.
  await screen.open();
  await screen.signIn('West tower');
  await expect(screen.departure).toContainText(/West tower.*11:50 PM/);
  await expect(screen.stays).toHaveText([/11:50 PM - Sign out pending/]);

  await page.clock.setFixedTime(midnight + 10 * 60_000);
  await screen.signOut();
  // A word character has to follow the first time directly. "11:50 PM - 12:10 AM" would fail, as a
  // dash comes where the second day belongs.
  await expect(screen.stays).toHaveText([/West tower.*11:50 PM\s*\w.*12:10 AM/]);
  await screen.stays.getByRole('link').click();
  await expect(page.getByText('SignedOut')).toBeVisible();
  await page.reload();
  await expect(page.getByText('SignedOut')).toBeVisible();
});

test('a link names the site, and no time that can’t be read', async ({ page, platform }) => {
  await rememberSignIn(page, platform.url);
  await page.goto('/#/n/17/custom/sign-in;id=9;location=3;signIn=soon');
  await expect(register(page).site).toHaveValue('West tower');
  await expect(page.getByRole('textbox', { name: 'Arrived' })).toHaveValue(/\d/);
});

test.describe('without a network', () => {
  // The reload in lose happens offline, so a service worker has to answer it.
  test.use({ serviceWorkers: 'allow' });

  /** Signs in to the West tower, and then the network is gone. */
  async function lose(
    { context, page, platform }: { context: BrowserContext; page: Page; platform: RunningPlatform },
    user: { username: string; project: string },
  ) {
    await rememberSignIn(page, platform.url, user);
    const screen = register(page);
    await screen.open();
    await screen.signIn('West tower');
    await expect(screen.departure).toBeVisible();
    // The worker must be active before the network goes. The void keeps the registration, which
    // cannot be passed out of the page, from being returned.
    await page.evaluate(async () => void (await navigator.serviceWorker.ready));
    await context.setOffline(true);
    await page.reload();
    return screen;
  }

  test('who is on a site signs out, also in a project that is not kept on the device', async ({
    context,
    page,
    platform,
  }) => {
    const screen = await lose({ context, page, platform }, { username: 'inspector', project: 'harbour' });
    await screen.signOut();
  });

  test('who is on a site signs out, in to the next one and out again', async ({
    context,
    page,
    platform,
  }) => {
    test.slow();
    const stays = () => platform.state.documents.list('ferry/sign-in');
    const screen = await lose({ context, page, platform }, { username: 'contractor', project: 'ferry' });
    await screen.signOut();
    await screen.arrival.click();
    await screen.signIn('Bridge deck');
    await expect(screen.departure).toContainText('Bridge deck');
    // Still offline, so the second stay has to be kept on the device to survive this.
    await page.reload();
    await screen.signOut();
    await expect(screen.stays).toHaveText([/Bridge deck/, /West tower/]);
    // The platform knows just the stay that began online, and still as open. The array also fixes
    // the number of documents at one.
    expect(stays()).toMatchObject([{ _state: 'SignedIn' }]);

    await context.setOffline(false);
    await storedForms(page).uploadAll();
    await expect.poll(() => stays().map(({ _state }) => _state)).toEqual(['SignedOut', 'SignedOut']);
  });
});

test('a sign-in of one device is closed on the other, and the first one is asked', async ({
  browser,
  baseURL,
  platform,
}) => {
  const start = async () => {
    const page = await (await browser.newContext({ baseURL })).newPage();
    await rememberSignIn(page, platform.url);
    // A page that looks for changes by others would ask sooner on a slow machine.
    await page.route('**/form-data/**', (route) =>
      route.request().method() === 'HEAD' ? route.abort() : route.fallback(),
    );
    const screen = register(page);
    await screen.open();
    return { page, screen };
  };
  // The phone opens its sign-out form before the tablet closes the stay, and so holds an outdated
  // state when it submits.
  const phone = await start();
  await phone.screen.signIn('Bridge deck');
  await phone.screen.departure.click();
  await phone.screen.leave.waitFor();

  const tablet = await start();
  await tablet.screen.signOut();

  await phone.screen.leave.click();
  await expect(phone.page.getByRole('heading', { name: 'Conflict Detected' })).toBeVisible();
  await expect(phone.page.getByText('Form Saved')).toBeHidden();
  await phone.page.getByRole('button', { name: 'Discard Changes & Reload' }).click();
  await expect(phone.page.getByText('SignedOut')).toBeVisible();
  await phone.page.getByRole('link', { name: 'Back' }).click();
  await expect(phone.screen.arrival).toBeVisible();
  // The conflict leaves one stay, not a second copy.
  await expect(phone.screen.stays).toHaveCount(1);
});
