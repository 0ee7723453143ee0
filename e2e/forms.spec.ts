import { rememberSignIn } from './earlier-visit.ts';
import { expectWhole, findIncidents } from './incidents.ts';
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
