import type { Locator, Page } from '@playwright/test';
import type { RunningPlatform } from '../local-platform/platform.ts';
import { findBarriers } from './barriers.ts';
import { rememberSignIn } from './earlier-visit.ts';
import { findIncidents } from './incidents.ts';
import { incidentScreen, storedForms } from './screens/forms.ts';
import { loginFormScreen, loginScreen, selectProjectScreen, signOut } from './screens/sign-in.ts';
import { expect, test } from './test.ts';

const inspection = '/#/form-data/inspections/7a1f2c9e-51f4-4c55-9d0e-0c6f3b1d2b03';

const isIn = (page: Page, name: string) =>
  expect(page.getByRole('banner').getByRole('heading', { name })).toBeVisible();

async function openInspection(page: Page): Promise<void> {
  await page.getByRole('button', { name: 'Menu' }).click();
  await page.getByRole('button', { name: 'Safety' }).click();
  await page.getByRole('link', { name: 'Site inspection' }).click();
  await isIn(page, 'Site inspection');
}

test.beforeEach(async ({ page, platform }) => {
  platform.reset();
  await rememberSignIn(page, platform.url);
  await page.goto('/');
  await isIn(page, 'Harbour Bridge');
});

test('a reload and a second tab lead to the same page of the project', async ({ page, context }) => {
  await openInspection(page);
  await page.reload();
  await isIn(page, 'Site inspection');
  const other = await context.newPage();
  await other.goto(page.url());
  await isIn(other, 'Site inspection');
  await expect(other).toHaveTitle('LOCALHOST: Site inspection');
});

test('a hotel’s login page takes nothing from who is signed in', async ({ page, platform }) => {
  const loginPage = { status: 200, contentType: 'text/html', body: '<h1>Welcome</h1>' };
  platform.state.faults.add({ path: '/', ...loginPage, times: 999 });
  await page.reload();
  await isIn(page, 'Harbour Bridge');
  platform.state.faults.clear();
  await page.reload();
  await openInspection(page);
});

test('a sign-out in one tab is one in all', async ({ page, context }) => {
  const other = await context.newPage();
  await other.goto('/');
  await isIn(other, 'Harbour Bridge');
  await signOut(other);
  for (const tab of [other, page]) await expect(loginScreen(tab).withUsername).toBeVisible();
  await page.goto('/#/n/2/site-inspection');
  await expect(loginScreen(page).withUsername).toBeVisible();
});

test('nobody leaves a changed record by mistake', async ({ page }) => {
  const workers = page.getByLabel('Workers on site');
  const question = page.getByRole('dialog', { name: 'Leave Without Saving' });
  const goHome = async () => {
    await page.getByRole('button', { name: 'Menu' }).click();
    await page.getByRole('link', { name: 'Harbour Bridge' }).click();
  };
  await page.goto(inspection);
  await workers.fill('13');
  await goHome();
  await question.getByRole('button', { name: "Don't leave" }).click();
  await expect(workers).toHaveValue('13');
  await goHome();
  await question.getByRole('button', { name: 'Leave', exact: true }).click();
  await isIn(page, 'Harbour Bridge');
});

test('the back button asks before changes get lost, and takes the question back when it is pressed again', async ({
  page,
}) => {
  const workers = page.getByLabel('Workers on site');
  const question = page.getByRole('dialog', { name: 'Leave Without Saving' });
  await page.getByRole('button', { name: 'Settings' }).click();
  await page.getByRole('link', { name: 'Sync Forms' }).click();
  await isIn(page, 'Stored Forms');
  await openInspection(page);
  await workers.fill('13');
  await page.goBack();
  await expect(question).toBeVisible();
  await page.goBack();
  await expect(question).toBeHidden();
  await expect(workers).toHaveValue('13');
  await expect(page).toHaveURL(/site-inspection$/);
});

test('who stays on an edited screen finds its address there, and the way back behind it', async ({
  page,
}) => {
  const workers = page.getByLabel('Workers on site');
  const question = page.getByRole('dialog', { name: 'Leave Without Saving' });
  const stay = async () => {
    await question.getByRole('button', { name: "Don't leave" }).click();
    await expect(question).toBeHidden();
    await expect(page).toHaveURL(/site-inspection$/);
    await expect(workers).toHaveValue('13');
  };
  const type = (address: string) => page.evaluate((hash) => (location.hash = hash), address);

  await page.goto('/#/offline-forms');
  await isIn(page, 'Stored Forms');
  await type('/n/2/site-inspection');
  await workers.fill('13');
  await type('/n/3/incident-report');
  await stay();
  await type('/n/3/incident-report');
  await expect(question).toBeVisible();
  await page.goBack();
  await expect(question).toBeHidden();
  await expect(page).toHaveURL(/site-inspection$/);
  await page.goBack();
  await stay();
  await page.goBack();
  await question.getByRole('button', { name: 'Leave', exact: true }).click();
  await isIn(page, 'Stored Forms');
});

test('a screen whose script does not arrive can be tried again', async ({ page }) => {
  const scripts = '**/chunk-*.js';
  const retryIn = (place: Locator) => place.getByRole('button', { name: 'Retry' }).click();
  const lose = () => page.route(scripts, (route) => route.abort());

  await lose();
  await page.getByRole('button', { name: 'Settings' }).click();
  await page.getByRole('link', { name: 'Sync Forms' }).click();
  const dialog = page.getByRole('dialog', { name: 'No Internet' });
  const first = (await dialog.elementHandle())!;
  await retryIn(dialog);
  // It fades while the next one opens.
  await first.waitForElementState('hidden');
  await page.unroute(scripts);
  await retryIn(dialog);
  await isIn(page, 'Stored Forms');

  // Those of forms are asked for once the first screen stands.
  const header = page.getByRole('banner');
  await page.route(scripts, async (route) => ((await header.count()) ? route.abort() : route.continue()));
  await page.goto('/');
  await isIn(page, 'Harbour Bridge');
  await incidentScreen(page).open();
  const screen = page.getByRole('main');
  await expect(screen.getByText('Please check your connectivity')).toBeVisible();
  await page.unroute(scripts);
  await retryIn(screen);
  await expect(incidentScreen(page).title).toBeVisible();
});

test('a script that the browser gives up comes with the page, at the second retry', async ({ page }) => {
  let isGivenUp = true;
  page.on('request', (request) => (isGivenUp &&= !request.isNavigationRequest()));
  await page.route('**/chunk-*.js', (route) => (isGivenUp ? route.abort() : route.continue()));
  await page.goto('/#/n/21/inspection-table');
  const retry = page.getByRole('main').getByRole('button', { name: 'Retry' });
  await retry.click();
  await retry.click();
  await expect(page.locator('[data-row]').first()).toBeVisible();
});

test.describe('an expired session', () => {
  const reason = 'Your session has ended.';
  const ask = (page: Page) => page.getByRole('dialog', { name: 'Leave Without Saving' });
  const workersIn = (page: Page) => page.getByLabel('Workers on site');

  test.beforeEach(async ({ page, platform }) => {
    await page.clock.install();
    await page.goto(inspection);
    await workersIn(page).fill('13');
    platform.state.sessions.expire((await page.evaluate(() => localStorage.getItem('KnToken')))!);
    // The form asks the platform now and then whether somebody else has changed the record.
    await page.clock.fastForward('00:16');
    await expect(ask(page)).toContainText(reason);
  });

  test('leaves whoever stays with unsaved changes in peace', async ({ page }) => {
    await ask(page).getByRole('button', { name: 'Cancel' }).click();
    await expect(workersIn(page)).toHaveValue('13');
    for (let looks = 0; looks < 3; looks++) await page.clock.runFor('00:16');
    // No question lies over it.
    await workersIn(page).click();
    await workersIn(page).fill('14');
    await expect(ask(page)).toBeHidden();
  });

  test('leads whoever lets them go back by the next sign-in', async ({ page }) => {
    await ask(page).getByRole('button', { name: 'Log out' }).click();
    await expect(page.getByRole('main').getByText(reason)).toBeVisible();
    const form = loginFormScreen(page);
    await loginScreen(page).withUsername.click();
    await form.username.fill('inspector');
    await form.password.fill('veldra-demo-1');
    await form.login.click();
    await expect(workersIn(page)).toBeVisible();
  });
});

test.describe('a form in a tab whose session has ended', () => {
  const title = 'Loose plank';

  async function reportLater(page: Page, platform: RunningPlatform): Promise<void> {
    expect(findIncidents(platform, title)).toEqual([]);
    await loginFormScreen(page).signIn('inspector');
    const stored = storedForms(page);
    await expect(stored.badge).toBeVisible();
    await stored.uploadAll();
    await expect(stored.rows).toHaveText([/Uploaded/]);
    expect(findIncidents(platform, title)).toMatchObject([{ _createdBy: 'inspector' }]);
  }

  test('waits on the device for its user, without a question', async ({ page, platform }) => {
    const form = incidentScreen(page);
    await form.open();
    await form.answer(title);
    platform.state.sessions.expire((await page.evaluate(() => localStorage.getItem('KnToken')))!);
    await form.report.click();
    await expect(page.getByText('Form Stored in the queue')).toBeVisible();
    await expect(loginScreen(page).withUsername).toBeVisible();
    await reportLater(page, platform);
  });

  test('never arrives under the name of who has signed in after them', async ({
    page,
    context,
    platform,
  }) => {
    // Three sign-ins, and a message that one has time to read.
    test.slow();
    const form = incidentScreen(page);
    await form.open();
    await form.answer(title);
    const other = await context.newPage();
    await other.goto('/');
    await signOut(other);
    await loginFormScreen(other).signIn('admin');
    await expect(selectProjectScreen(other).project).toBeVisible();
    await form.report.click();
    // Nothing holds the tab back any longer.
    await expect(selectProjectScreen(page).project).toBeVisible();
    await selectProjectScreen(page).logout.click();
    await reportLater(page, platform);
  });
});

for (const language of ['en', 'it', 'ru', 'pt-BR']) {
  test(`the frame speaks to everybody in ${language}`, async ({ page, faults }) => {
    async function check(): Promise<void> {
      expect(await page.locator('body').innerText()).not.toMatch(/[a-z]_[a-z]/);
      expect(await findBarriers(page)).toEqual([]);
    }

    await page.emulateMedia({ reducedMotion: 'reduce' });
    await page.evaluate((code) => localStorage.setItem('KnLanguage', code), language);
    await page.reload();
    await isIn(page, 'Harbour Bridge');
    const buttons = page.getByRole('banner').getByRole('button');
    for (const width of [390, 1440]) {
      await page.setViewportSize({ width, height: 844 });
      await check();
    }
    await page.setViewportSize({ width: 390, height: 844 });
    await buttons.first().click();
    await expect(page.getByRole('link', { name: 'Harbour Bridge' })).toBeVisible();
    await check();
    await page.keyboard.press('Escape');
    await buttons.last().click();
    await expect(page.getByRole('dialog')).toBeVisible();
    await check();
    expect(faults).toEqual([]);
  });
}
