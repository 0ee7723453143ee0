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

test('a form that is filled in without a network arrives when there is one', async ({
  context,
  page,
  platform,
}) => {
  await rememberSignIn(page, platform.url);
  const form = incidentScreen(page);
  await form.open();
  await form.title.fill('Loose plank');
  await context.setOffline(true);
  await form.fill('Loose plank');
  await form.report.click();
  await expect(page.getByText('Form Stored in the queue')).toBeVisible();
  await expect(storedForms(page).badge).toBeVisible();
  await page.close();

  // The application itself is on the device, the platform still out of reach.
  const isPlatform = `${platform.url}/**`;
  await context.route(isPlatform, (route) => route.abort('internetdisconnected'));
  await context.setOffline(false);
  const reopened = await context.newPage();
  const stored = storedForms(reopened);
  await stored.open();
  await expect(stored.rows).toHaveText([/Incident report.*Waiting to sync/s]);
  expect(findIncidents(platform, 'Loose plank')).toEqual([]);

  await context.unroute(isPlatform);
  await stored.all.check();
  await stored.upload.click();
  await expect(stored.rows).toHaveText([/Uploaded/]);
  expectWhole(platform, 'Loose plank');
  await expect(stored.badge).toBeHidden();
});
