/*
 * Tests what happens between the first request and the first usable screen. Most stories intercept
 * requests to hold back, lose or replace scripts, styles or settings, and then expect the login
 * heading to appear without any help from the user. Others limit what a start may ask for, and
 * check the notices for browsers and systems that are too old. Routes and listeners are set before
 * the page opens, as they would miss its first requests otherwise.
 */
import { rememberSignIn } from './earlier-visit.ts';
import { loginScreen } from './screens/sign-in.ts';
import { expect, test } from './test.ts';

test('shows loading dots until the first screen covers them', async ({ page, faults }) => {
  // Holds back the settings until seeDots is called, which keeps the application started but
  // without its first screen.
  const { promise: dotsSeen, resolve: seeDots } = Promise.withResolvers<void>();
  await page.route('**/v0/settings', async (route) => {
    await dotsSeen;
    await route.continue();
  });
  let dots = 0;
  await page.route('**/main*.js', async (route) => {
    // Counted while the main script is still waiting, so the dots must come from the start page
    // itself.
    dots = await page.locator('.loading-dots .dot').count();
    await route.continue();
  });
  await page.goto('/');
  await expect(page.locator('kh-app > *').first()).toBeAttached();
  expect(dots).toBe(3);
  const cover = page.locator('kh-app');
  // Fully transparent, so the dots behind remain visible. Once the settings arrive the background
  // must no longer be.
  await expect(cover).toHaveCSS('background-color', 'rgba(0, 0, 0, 0)');
  seeDots();
  await expect(loginScreen(page).heading).toHaveText('Harbour Works');
  await expect(cover).not.toHaveCSS('background-color', 'rgba(0, 0, 0, 0)');
  expect(faults).toEqual([]);
});

test('comes back by itself when a weak network has lost the application', async ({ page }) => {
  // The first two requests fail and the third gets through, so a single retry would not be enough.
  await page.route('**/main*.js', (route) => route.abort(), { times: 2 });
  await page.goto('/');
  await expect(loginScreen(page).heading).toHaveText('Harbour Works');
});

test('has its styles as soon as a weak network brings them', async ({ page }) => {
  const sheets = /(styles|start-page).*\.css$/;
  await page.route(sheets, (route) => route.abort(), { times: 3 });
  await page.goto('/');
  await expect(loginScreen(page).heading).toHaveText('Harbour Works');
  // Nobody may read one that was lost.
  const read = () => page.evaluate(() => [...document.styleSheets].map(({ cssRules }) => cssRules.length));
  // Reading the rules of a lost sheet throws, and a sheet without rules gives 0. Either way toPass
  // tries again until the smallest count is above zero.
  await expect(async () => expect(Math.min(...(await read()))).toBeGreaterThan(0)).toPass();
});

test('leaves a start page whose scripts a newer deployment has taken away', async ({ page, baseURL }) => {
  const gone = 'main-former.js';
  await page.route(
    `${baseURL}/`,
    async (route) => {
      const response = await route.fetch();
      // Turns a name like main-AbC1.js into main-former.js, which is answered with 404. This
      // happens to the first page only, so loading it again gets the real name.
      const body = (await response.text()).replace(/main-[\w-]+\.js/g, gone);
      await route.fulfill({ response, body });
    },
    { times: 1 },
  );
  await page.route(`**/${gone}`, (route) => route.fulfill({ status: 404 }));
  await page.goto('/');
  await expect(loginScreen(page).heading).toHaveText('Harbour Works');
});

test('asks for the settings and the texts while the application is still on its way, and not again', async ({
  page,
  platform,
}) => {
  platform.reset();
  const asked = () => platform.state.requests.map(({ path }) => path).sort();
  // In sorted order, as asked returns it: "/t" comes before "/v".
  const needed = [expect.stringMatching(/^\/translations\/.*\/en.json$/), '/v0/settings'];
  await page.route('**/main*.js', async (route) => {
    // The main script waits until both requests have been made. If the application made them
    // itself, this would never be fulfilled.
    await expect.poll(asked).toEqual(needed);
    await route.continue();
  });
  await page.goto('/');
  await expect(loginScreen(page).heading).toHaveText('Harbour Works');
  expect(asked()).toEqual(needed);
});

test('a start to the home page asks for few scripts', async ({ page, platform }) => {
  await rememberSignIn(page, platform.url);
  const scripts: string[] = [];
  page.on('request', (request) => request.resourceType() === 'script' && scripts.push(request.url()));
  await page.goto('/');
  await expect(page.getByRole('heading', { name: 'Harbour Bridge', level: 1 })).toBeVisible();
  // Scripts loaded after the heading count as well, so the limit is checked once the network is
  // quiet.
  await page.waitForLoadState('networkidle');
  expect(scripts.length).toBeLessThanOrEqual(20);
});

test.describe('an old browser', () => {
  // Only the name is old. The browser running the test is a current one, so the page has to decide
  // by the user agent.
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

test('a system that is too old is told so, and the application does not start', async ({ page }) => {
  // Imitates an engine without this feature of regular expressions, and does so before the page's
  // scripts can look for it.
  await page.addInitScript(() => Reflect.deleteProperty(RegExp.prototype, 'unicodeSets'));
  await page.goto('/', { waitUntil: 'networkidle' });
  await expect(page.getByText('The system of this device is too old')).toBeVisible();
  await expect(page.locator('.loading-dots')).toBeHidden();
  await expect(page.locator('kh-app')).toBeEmpty();
});
