/*
 * Checks the PIN lock from the outside: what it hides, what survives beneath it, and when the PIN
 * is created, confirmed or asked for again. The digits go to the page's keyboard and not to a
 * field, so the tests wait for the heading of each step before they type. The last group runs with
 * other settings, where a company is chosen first.
 */
import { askingForPin, choosingCompanyWithPin } from './deployed-with.ts';
import { rememberSignIn } from './earlier-visit.ts';
import { incidentScreen } from './screens/forms.ts';
import { loginFormScreen, loginScreen, signOut, tenantSelectorScreen } from './screens/sign-in.ts';
import { expect, test } from './test.ts';

test.use(askingForPin);

test.beforeEach(({ platform }) => platform.reset());

test('a lock covers the application from its start, and gives back what was typed', async ({
  page,
  platform,
}) => {
  const heading = (name: string) => page.getByRole('heading', { name });
  const form = incidentScreen(page);
  await rememberSignIn(page, platform.url);
  await form.open();
  await expect(heading('Create a 4 digit PIN')).toBeVisible();
  // Until a PIN exists the main part is not merely hidden but absent from the page.
  await expect(page.getByRole('main')).toHaveCount(0);
  await page.keyboard.type('1234');
  await expect(heading('Confirm your PIN')).toBeVisible();
  await page.keyboard.type('1234');

  await form.title.fill('A plank fell');
  // The event is made by hand, as the window of a test does not really lose its focus. The lock
  // must also take the form's name out of the title.
  await page.evaluate(() => window.dispatchEvent(new Event('blur')));
  await expect(heading('Enter your PIN')).toBeVisible();
  await expect(page).not.toHaveTitle(/Incident/);
  await page.emulateMedia({ media: 'print' });
  // On paper neither the lock nor the form beneath it may appear.
  await expect(page.getByRole('dialog')).toBeHidden();
  await expect(form.title).toBeHidden();
  await page.emulateMedia({ media: null });
  // A phone that lies on its side shows the whole keypad, also with large text.
  await page.setViewportSize({ width: 667, height: 331 });
  await page.evaluate(() => (document.documentElement.style.fontSize = '24px'));
  for (const name of ['1', 'Delete']) {
    // A ratio of 1 asks for the whole button, not just an edge of it.
    await expect(page.getByRole('button', { name, exact: true })).toBeInViewport({ ratio: 1 });
  }
  // Escape must not harm the lock: the PIN typed afterwards still opens it. The exact title at the
  // end also shows that none of the digits landed in the field.
  await page.keyboard.press('Escape');
  await page.keyboard.type('1234');
  await expect(heading('Enter your PIN')).toBeHidden();
  await expect(form.title).toHaveValue('A plank fell');

  // Nor is there a way around it by the choice of a project.
  const other = await page.context().newPage();
  // A tab of the same context shares its storage, so this one asks for the PIN that exists instead
  // of having one created.
  await other.goto('/#/login/projects');
  await expect(other.getByRole('heading', { name: 'Enter your PIN' })).toBeVisible();
});

test('what a link asks waits until the lock is open', async ({ page, platform }) => {
  const heading = (name: string) => page.getByRole('heading', { name });
  const question = heading("You're not logged into the correct Project");
  // The remembered project is depot while the link below leads to harbour, which is what raises
  // the question.
  await rememberSignIn(page, platform.url, { username: 'admin', project: 'depot' });
  await page.goto('/');
  await expect(heading('Create a 4 digit PIN')).toBeVisible();
  await page.keyboard.type('1234');
  await expect(heading('Confirm your PIN')).toBeVisible();
  await page.keyboard.type('1234');
  await expect(page.getByRole('main')).toBeVisible();

  await page.reload();
  await expect(heading('Enter your PIN')).toBeVisible();
  // Only the part after # changes, so the page does not start anew and the lock is still the one
  // from the reload.
  await page.goto('/#/e/default/harbour/sites/3');
  await expect(question).toBeHidden();
  await page.keyboard.type('1234');
  await expect(question).toBeVisible();
  await page.getByRole('button', { name: 'Confirm' }).click();
  // After the change of project the PIN is asked for once more, and only then does the linked page
  // show.
  await expect(heading('Enter your PIN')).toBeVisible();
  await page.keyboard.type('1234');
  await expect(page.getByRole('banner').getByRole('heading', { name: 'West tower' })).toBeVisible();
});

test.describe('of another company', () => {
  test.use(choosingCompanyWithPin);

  test('a PIN is asked for once, although the page starts anew', async ({ page }) => {
    const { company, next } = tenantSelectorScreen(page);
    await page.goto('/');
    for (const name of ['north', 'south']) {
      await company.fill(name);
      await next.click();
      await expect(loginScreen(page).withUsername).toBeVisible();
      await loginFormScreen(page).signIn('inspector');
      // Each step is answered once per company. The header has to follow without a third request
      // for the PIN.
      for (const step of ['Create a 4 digit PIN', 'Confirm your PIN']) {
        await expect(page.getByRole('heading', { name: step })).toBeVisible();
        await page.keyboard.type('1234');
      }
      await expect(page.locator('kh-header')).toBeVisible();
      // The second company ends the test; only the first has to sign out and make way for another.
      if (name === 'south') return;
      await signOut(page);
      await page.getByRole('button', { name: 'Change Company' }).click();
    }
  });
});
