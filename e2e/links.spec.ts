import { choosingCompany } from './choosing-company.ts';
import { rememberSignIn } from './earlier-visit.ts';
import { incidentScreen } from './screens/forms.ts';
import { loginFormScreen, loginScreen, tenantSelectorScreen } from './screens/sign-in.ts';
import { expect, test } from './test.ts';

const record = 'form-data/inspections/7a1f2c9e-51f4-4c55-9d0e-0c6f3b1d2b03';

test.beforeEach(({ platform }) => platform.reset());

test('a link into another project asks, and loses nothing that was typed', async ({ page, platform }) => {
  const form = incidentScreen(page);
  const dialog = page.getByRole('dialog');
  await rememberSignIn(page, platform.url, { username: 'admin', project: 'depot' });
  await form.open('n/1/incident-report');
  await form.title.fill('A plank fell');

  await page.goto(`/#/e/Default/harbour/${record}`);
  await expect(dialog).toContainText('switch to Harbour Bridge');
  await dialog.getByRole('button', { name: 'Cancel' }).click();
  await expect(form.title).toHaveValue('A plank fell');
  await expect(page).toHaveURL('/#/n/1/incident-report');

  await page.goto(`/#/e/Default/harbour/${record}`);
  await dialog.getByRole('button', { name: 'Confirm' }).click();
  await dialog.getByRole('button', { name: 'Leave', exact: true }).click();
  await expect(page.getByLabel('Workers on site')).toBeVisible();
  await expect(page).toHaveURL(`/#/${record}`);
  await page.getByRole('button', { name: 'Menu' }).click();
  await expect(page.getByRole('button', { name: 'Safety' })).toBeVisible();
});

test.describe('with several companies', () => {
  test.use(choosingCompany);

  test('a link into another company signs out only who agrees, and leads there after the sign-in', async ({
    page,
  }) => {
    const [login, form, selector] = [loginScreen(page), loginFormScreen(page), tenantSelectorScreen(page)];
    const dialog = page.getByRole('dialog');
    await page.goto(`/#/e/north/harbour/${record}`);
    await selector.next.click();
    await login.withUsername.click();
    await form.username.fill('inspector');
    await form.password.fill('veldra-demo-1');
    await form.login.click();
    await expect(page.getByLabel('Workers on site')).toBeVisible();

    await page.goto(`/#/e/South/harbour/${record}`);
    await expect(dialog).toContainText('switch to south');
    await dialog.getByRole('button', { name: 'Confirm' }).click();
    await expect(page.getByText('Please log in to Company south to proceed')).toBeVisible();
    await login.withUsername.click();
    await form.username.fill('inspector');
    await form.password.fill('veldra-demo-1');
    await form.login.click();
    await expect(page.getByLabel('Workers on site')).toBeVisible();
    expect(await page.evaluate(() => localStorage.getItem('VeldraTenant'))).toBe('south');
  });
});
