import type { Locator } from '@playwright/test';
import { rememberSignIn } from './earlier-visit.ts';
import { expectWhole, findIncidents } from './incidents.ts';
import { readPaper } from './paper.ts';
import { incidentScreen, menu, storedForms } from './screens/forms.ts';
import { expect, test } from './test.ts';

test.beforeEach(({ platform }) => platform.reset());

test('a form from the menu arrives as it was filled in', async ({ page, platform }) => {
  await rememberSignIn(page, platform.url);
  await page.goto('/');
  await menu(page).open('Safety', 'Incident report');
  const form = incidentScreen(page);
  await form.fill('Loose plank');
  await form.report.click();
  await expect(page.getByText('Form Saved')).toBeVisible();
  expectWhole(platform, 'Loose plank');
});

test('a form is found, refused, completed and sent by keyboard alone', async ({ page, platform }) => {
  await rememberSignIn(page, platform.url);
  await page.goto('/');
  const { keyboard } = page;
  const goTo = async (control: Locator) => {
    await control.waitFor();
    const hasFocus = () => control.evaluate((element) => element === document.activeElement);
    for (let steps = 0; steps < 50 && !(await hasFocus()); steps++) await keyboard.press('Tab');
    await expect(control).toBeFocused();
  };
  const press = async (control: Locator) => {
    await goTo(control);
    await keyboard.press('Enter');
  };
  await press(page.getByRole('button', { name: 'Menu' }));
  await press(page.getByRole('button', { name: 'Safety' }));
  await press(page.getByRole('link', { name: 'Incident report', exact: true }));
  const form = incidentScreen(page);
  await press(form.report);
  await expect(page.getByRole('group', { name: /^What happened\?: Required/ })).toBeFocused();
  await keyboard.type('Loose plank');
  await goTo(page.getByRole('radio', { name: 'Nearly an accident' }));
  await keyboard.press('Space');
  await goTo(form.signature);
  for (let repeats = 0; repeats < 20; repeats++) await keyboard.down('ArrowRight');
  await keyboard.up('ArrowRight');
  await press(form.report);
  await expect(page.getByText('Form Saved')).toBeVisible();
  expect(findIncidents(platform, 'Loose plank')).toHaveLength(1);
});

test('a colleague is found among those whom filters leave', async ({ page, platform, faults }) => {
  await rememberSignIn(page, platform.url);
  await page.goto('/#/n/5/every-field');
  const field = page.locator('kn-lookup-input', { hasText: 'Colleague' });
  await field.getByRole('button', { name: 'Advanced Search' }).click();
  const search = page.getByRole('dialog', { name: 'Advanced Search' });
  await search.getByRole('button', { name: 'Filters' }).click();
  const filters = page.getByRole('dialog', { name: 'Filters' });
  await filters.getByText('Inactive').click();
  await filters.getByRole('button', { name: 'Select' }).click();
  await expect(search.getByText('Status: Inactive')).toBeVisible();
  await search.getByRole('combobox').click();
  await expect(page.locator('kn-list-box').getByRole('option')).toHaveText([/Fay Ford/]);
  await page.keyboard.press('Enter');
  await search.getByRole('button', { name: 'Select' }).click();
  await expect(field.getByRole('combobox')).toHaveValue('Fay Ford');
  expect(faults).toEqual([]);
});

test('paper shows answers that look like buttons, and sets the questions apart', async ({
  page,
  platform,
}) => {
  await rememberSignIn(page, platform.url);
  await page.goto('/#/n/5/every-field');
  await page.emulateMedia({ media: 'print' });
  await expect(page.getByText('Does not fit', { exact: true })).toBeVisible();
  const boxOf = async (kind: string) => (await page.locator(`.kn-field--${kind}`).first().boundingBox())!;
  const [text, next] = [await boxOf('text'), await boxOf('multitext')];
  expect(next.y - text.y - text.height).toBeGreaterThan(10);
});

test('a form fills its paper, and is on the screen afterwards as it was', async ({ page, platform }) => {
  await rememberSignIn(page, platform.url);
  // As a browser does it whose dialog stays open.
  await page.addInitScript(() => {
    window.print = () => void dispatchEvent(new Event('beforeprint'));
  });
  const form = incidentScreen(page);
  await form.open();
  await form.title.fill('Loose plank');
  const description = page.getByRole('textbox', { name: 'Describe it' });
  await description.fill('It lay there.\n'.repeat(50));
  // The question about the manner is still on its way out.
  await page.addStyleTag({ content: '.fade-out { animation-duration: 9s !important }' });
  await page.getByRole('button', { name: 'Print Form' }).click();
  await page.getByRole('button', { name: 'Confirm' }).click();
  await expect(page).toHaveTitle('Incident report');
  const sheets = await readPaper(await page.pdf({ format: 'A4' }));
  expect(sheets.map((sheet) => sheet.says('How do you want'))).toEqual([false, false]);
  await expect(form.title).toHaveValue('Loose plank');
  await expect(description).toHaveValue(/It lay there/);
});

test.describe('without a network', () => {
  test.use({ serviceWorkers: 'allow' });

  test('a form is stored, and arrives when there is one', async ({ context, page, platform }) => {
    await rememberSignIn(page, platform.url);
    const form = incidentScreen(page);
    await form.open();
    await form.title.waitFor();
    await page.evaluate(async () => void (await navigator.serviceWorker.ready));
    await context.setOffline(true);
    await form.fill('Loose plank');
    await form.report.click();
    await expect(storedForms(page).badge).toBeVisible();
    await page.close();

    const reopened = await context.newPage();
    const stored = storedForms(reopened);
    await stored.open();
    await expect(stored.badge).toBeVisible();
    await expect(stored.rows).toHaveText([/Incident report.*Waiting to sync/s]);
    expect(findIncidents(platform, 'Loose plank')).toEqual([]);

    await context.setOffline(false);
    await stored.all.check();
    await stored.upload.click();
    await expect(stored.rows).toHaveText([/Uploaded/]);
    expectWhole(platform, 'Loose plank');
    await expect(stored.badge).toBeHidden();
  });
});
