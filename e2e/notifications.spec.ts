/*
 * Follows a push notification from the registration of the phone to the record it names, with and
 * without a PIN in the way. The platform supplies the id of a real incident, the simulated phone
 * hands over the notification, and the page has to end up at that record.
 */
import type { Page } from '@playwright/test';
import { askingForPin } from './deployed-with.ts';
import { rememberSignIn } from './earlier-visit.ts';
import { notify, playPhone } from './native-phone.ts';
import { incidentScreen } from './screens/forms.ts';
import { expect, test } from './test.ts';

const incident = { tenant: 'default', projectId: 'harbour', bucket: 'incidents' };
const heading = (page: Page, name: string) => page.getByRole('heading', { name });

test.beforeEach(({ page, platform }) => {
  platform.reset();
  return rememberSignIn(page, platform.url, { username: 'supervisor' });
});

test('a phone is registered, and a notification leads to the record of which it speaks', async ({
  page,
  platform,
}) => {
  await playPhone(page);
  // Waits from before the visit, since the request may be over by the time goto returns.
  const registration = page.waitForRequest('**/v0/devices/phone-1');
  await page.goto('/');
  expect((await registration).postDataJSON()).toMatchObject({
    os: 'Android',
    notificationToken: 'push-token',
  });

  const [{ id }] = platform.state.documents.list('harbour/incidents');
  // The id completes the address of the record: tenant, project and bucket are the same for each
  // notification.
  await notify(page, { ...incident, id });
  await page.getByRole('dialog', { name: 'Crane 4' }).getByRole('button', { name: 'View' }).click();
  await expect(incidentScreen(page).measures).toBeVisible();
  await expect(page).toHaveURL(new RegExp(`form-data/incidents/${id}$`));
});

test.describe('behind a PIN', () => {
  test.use(askingForPin);

  test('a notification waits, and the one that started the application is not lost', async ({
    page,
    platform,
  }) => {
    const [{ id }] = platform.state.documents.list('harbour/incidents');
    await playPhone(page);
    await page.goto('/');
    // Sent as tapped, which is delivered as soon as the application listens, here while no PIN
    // exists yet. The record may show only after the PIN has been typed twice.
    await notify(page, { ...incident, id }, true);
    await expect(heading(page, 'Create a 4 digit PIN')).toBeVisible();
    await page.keyboard.type('1234');
    await expect(heading(page, 'Confirm your PIN')).toBeVisible();
    await page.keyboard.type('1234');
    await expect(incidentScreen(page).measures).toBeVisible();

    // A blur of the window is what locks the application here.
    await page.evaluate(() => window.dispatchEvent(new Event('blur')));
    await expect(heading(page, 'Enter your PIN')).toBeVisible();
    // Without data there is no record to lead to, so the dialog is left with OK and not with View.
    // It has to wait behind the lock until the PIN is entered.
    await notify(page, {});
    await page.keyboard.type('1234');
    await expect(heading(page, 'Enter your PIN')).toBeHidden();
    await page.getByRole('dialog', { name: 'Crane 4' }).getByRole('button', { name: 'OK' }).click();
  });
});
