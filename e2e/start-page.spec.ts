import { loginScreen } from './screens/sign-in.ts';
import { expect, test } from './test.ts';

test('shows loading dots until the first screen covers them', async ({ page, platform, faults }) => {
  platform.state.faults.add({ path: '/v0/settings', delay: 2000 });
  let dots = 0;
  await page.route('**/main*.js', async (route) => {
    dots = await page.locator('.loading-dots .dot').count();
    await route.continue();
  });
  await page.goto('/');
  await expect(page.locator('kh-app > *').first()).toBeAttached();
  expect(dots).toBe(3);
  const cover = page.locator('kh-app');
  await expect(cover).toHaveCSS('background-color', 'rgba(0, 0, 0, 0)');
  await expect(loginScreen(page).heading).toHaveText('Harbour Works');
  await expect(cover).not.toHaveCSS('background-color', 'rgba(0, 0, 0, 0)');
  expect(faults).toEqual([]);
});

test.describe('an old browser', () => {
  test.use({ userAgent: 'Mozilla/5.0 (Windows NT 10.0; Trident/7.0; rv:11.0) like Gecko' });

  test('gets a notice in its language', async ({ page }) => {
    await page.goto('/');
    const notice = page.locator('body > div').last();
    await expect(notice).toContainText('unsupported browser');
    const texts = {
      it: 'non supportato',
      'pt-br': 'navegador não suportado',
      ru: 'неподдерживаемом браузере',
    };
    for (const [language, text] of Object.entries(texts)) {
      await notice.getByRole('combobox').selectOption(language);
      await expect(notice).toContainText(text);
    }
    await expect(notice.getByRole('link')).toHaveCount(3);
    await expect(page.locator('.loading-dots')).toBeHidden();
  });
});
