/*
 * Runs the application in a page that takes itself for an Android phone, and checks what differs
 * there: the question for a newer build, the room left for the phone's buttons, a refused
 * location, and the absence of printing and saving. The size of the page is fixed, because the
 * reach of a button is computed from it.
 */
import type { Locator } from '@playwright/test';
import { atRest } from './at-rest.ts';
import { rememberSignIn } from './earlier-visit.ts';
import { buttonsHeight, playPhone } from './native-phone.ts';
import { expect, test } from './test.ts';

const viewport = { width: 390, height: 844 };

test.use({ viewport });

// Scripts added by playPhone act from the next navigation on, so it has to come before the first
// goto of a test.
test.beforeEach(async ({ page, platform }) => {
  platform.reset();
  await rememberSignIn(page, platform.url, { username: 'admin' });
  await playPhone(page);
});

test('a phone that is sent notifications asks at its start for the build that is required', async ({
  page,
  platform,
}) => {
  platform.state.content.settings['appInfo'] = { minVersion: '99.0.0' };
  await page.goto('/');
  await expect(page.getByRole('dialog', { name: 'Update Required' })).toBeVisible();
});

test("on a phone nothing to press lies behind the phone's own buttons, and a refused location is called so", async ({
  page,
}) => {
  const expectInReach = async (button: Locator) => {
    await button.waitFor();
    const { y, height } = await atRest(async () => (await button.boundingBox())!);
    // The lower edge of the button may lie at 844 - 48 = 796 pixels at most.
    expect(y + height).toBeLessThanOrEqual(viewport.height - buttonsHeight);
  };
  await page.goto('/#/n/10/pdf-viewer/4');
  await expectInReach(page.getByRole('button', { name: 'Zoom in' }));

  await page.goto('/#/n/5/every-field');
  await page.getByRole('button', { name: 'Locate Me' }).last().click();
  await expect(page.getByText('Location Error: permission denied')).toBeVisible();
  await page.getByLabel('Any unit').click();
  await expectInReach(page.getByRole('dialog').getByRole('button', { name: 'Save' }));
});

test("a phone's application offers neither to print nor to save a file, which it can't", async ({ page }) => {
  // Each address comes with something that proves its screen is there. Without that, a page still
  // empty would pass as one without buttons.
  const screens: [address: string, shown: Locator][] = [
    ['n/3/incident-report', page.getByRole('textbox', { name: 'What happened?' })],
    ['n/30/custom/year', page.locator('kh-report').getByRole('img').first()],
    ['people/create-user/upload-basic-csv', page.getByRole('heading', { name: 'Basic CSV Template' })],
  ];
  for (const [address, shown] of screens) {
    await page.goto(`/#/${address}`);
    await expect(shown).toBeVisible();
    for (const role of ['button', 'link'] as const)
      await expect(page.getByRole(role, { name: /^(Print Form|Download)/ })).toHaveCount(0);
  }
});
