/*
 * Walks through the content of a project as its users do: by links, by deep addresses, through a
 * long document and an embedded page, and at last through content with scripts in it. Each test
 * starts from a fresh platform and a remembered sign-in. Where a test needs special conditions, it
 * sets them up on the way between page and platform, or changes the project on the platform before
 * it opens the page.
 */
import type { Page } from '@playwright/test';
import { rememberSignIn } from './earlier-visit.ts';
import { incidentScreen } from './screens/forms.ts';
import { expect, test } from './test.ts';

const heading = (page: Page, name: string) => page.getByRole('banner').getByRole('heading', { name });
const isIn = (page: Page, name: string) => expect(heading(page, name)).toBeVisible();
const pageOf = (page: Page, number: string) => expect(page.getByText(number)).toBeVisible();
const areaOf = (page: Page) => page.locator('kv-page kn-panel > div');
/**
 * The panel scrolls, not the window, so the place has to be read from this element.
 */
const placeOf = (page: Page) => areaOf(page).evaluate((area) => area.scrollTop);

test.beforeEach(async ({ page, platform }) => {
  platform.reset();
  await rememberSignIn(page, platform.url);
});

test('an inspector gets from the home page to a form, to a document, and back to where she was', async ({
  page,
}) => {
  // A low window makes the page longer than its panel, as there is no place to return to
  // otherwise.
  await page.setViewportSize({ width: 390, height: 600 });
  await page.goto('/');
  await page.getByRole('link', { name: 'what goes wrong' }).click();
  await expect(incidentScreen(page).title).toBeVisible();
  await page.goBack();
  const toHandbook = page.getByRole('link', { name: 'Open the handbook' });
  await toHandbook.scrollIntoViewIfNeeded();
  // Set after the link was scrolled into view, which would move the panel again. The link has to
  // be in view at 90 as well, or the click would scroll to it and change the place.
  await areaOf(page).evaluate((area) => (area.scrollTop = 90));
  await toHandbook.click();
  await isIn(page, 'Site handbook');
  await page.getByText('1 / 300').scrollIntoViewIfNeeded();
  await page.getByRole('button', { name: 'Next Page' }).click();
  await pageOf(page, '2 / 300');
  await page.goBack();
  await isIn(page, 'Harbour Bridge');
  // The heading can be there before the panel has been scrolled back, hence the polling.
  await expect.poll(() => placeOf(page)).toBe(90);
});

test('a deep address opens an item, in its collection', async ({ page }) => {
  await page.goto('/#/sites/3');
  await isIn(page, 'West tower');
  await page.getByRole('link', { name: 'Bridge deck' }).click();
  await isIn(page, 'Bridge deck');
  await page.getByRole('link', { name: 'Sites', exact: true }).last().click();
  await isIn(page, 'Sites');
  await expect(page.getByRole('link', { name: 'Café & ferry pier' })).toBeVisible();
});

test('a long document shows its first page before the rest has been read', async ({ page, platform }) => {
  let read = 0;
  page.on('response', async (response) => {
    // Status 206 marks the answer to a request for a part, and its length is that of the part
    // alone. The sum is thus what the viewer has asked for so far.
    if (response.url() === `${platform.url}/assets/4` && response.status() === 206) {
      read += Number(response.headers()['content-length']);
    }
  });
  await page.goto('/#/n/10/pdf-viewer/4');
  await pageOf(page, '1 / 300');
  await expect(page.locator('canvas').first()).toBeVisible();
  const size = Number((await fetch(`${platform.url}/assets/4`)).headers.get('content-length'));
  // Without this check, a document that was fetched in one piece would leave the sum at 0 and pass
  // as less than half.
  expect(read).toBeGreaterThan(0);
  expect(read).toBeLessThan(size / 2);
});

test('an embedded page opens when it or the platform can be reached, and then by itself', async ({
  page,
  platform,
}) => {
  const tides = page.frameLocator('iframe').getByText('Tides at Harbour Bridge');
  /** How the application finds out whether the platform is there. */
  const heartbeat = /\/v0(\/me)?$/;
  const ownAnswer = `${platform.url}/`;
  // Only HEAD requests fail. The frame's own GET still gets through, so what keeps it closed is
  // the application's check and not a page that cannot load.
  const lose = (address: string | RegExp) =>
    page.route(address, (route) => (route.request().method() === 'HEAD' ? route.abort() : route.continue()));
  // With both ways lost the frame stays away; after that each way is given back alone, and one has
  // to be enough.
  for (const address of [heartbeat, ownAnswer]) await lose(address);
  await page.goto('/#/n/15/iframe');
  await expect(page.getByRole('button', { name: 'Retry' })).toBeVisible();
  await expect(page.locator('iframe')).toHaveCount(0);
  await page.unroute(heartbeat);
  await expect(tides).toBeVisible();
  await page.unroute(ownAnswer);
  await lose(heartbeat);
  await page.reload();
  await expect(tides).toBeVisible();
});

test('content that means harm runs nothing', async ({ page, platform }) => {
  // Sets its mark on the topmost window, so that a script run inside a frame would be noticed,
  // too.
  const script = 'javascript:void(window.top.hacked=1)';
  const drawing = `<svg xmlns="http://www.w3.org/2000/svg" onload="top.hacked=1"><script>top.hacked=1</script></svg>`;
  const picture = {
    url: `data:image/svg+xml,${encodeURIComponent(drawing)}`,
    title: '"><script>hacked=1</script>',
  };
  const texts = [
    '<img src="x" onerror="hacked=1"><svg onload="hacked=1">',
    `<iframe src="${script}"></iframe><a href="${script}">Here</a>`,
    `[There](${script})`,
  ];
  const fields = [
    ...texts.map((value) => ({ type: 'MultiText', value })),
    { type: 'ImageList', value: [picture] },
    { type: 'FileList', value: [{ url: script, title: '<img src=x onerror=hacked=1>' }] },
    { type: 'DefinitionLink', value: { identifier: script, name: 'Elsewhere' } },
  ];
  const nodes = [{ nodeId: '1', type: 'IFrame', name: 'Frame', url: script }];
  const harm = { id: 1, identifier: 'welcome', title: '<script>hacked=1</script>', _title: '', fields };
  const structure = {
    nodeId: '0',
    type: 'Page',
    name: 'Home',
    definitionIdentifier: 'welcome',
    children: nodes,
  };
  await fetch(`${platform.url}/_local/projects/harbour`, {
    method: 'PATCH',
    body: JSON.stringify({ pages: [harm], structure }),
  });
  /** Looks once the page has refused a script that was started after the others. */
  const isHacked = () =>
    page.evaluate(async () => {
      // Listens before the click below. Should the page run the link instead of refusing it, no
      // event comes and the test ends in a timeout rather than passing.
      const refused = new Promise((resolve) =>
        document.addEventListener('securitypolicyviolation', resolve, { once: true }),
      );
      const link = document.createElement('a');
      link.href = 'javascript:void(0)';
      link.click();
      await refused;
      return 'hacked' in window;
    });
  await page.goto('/');
  // A click may lead away from the page, so each round begins there again. That `onerror` can be
  // found as text shows that the markup was displayed, not parsed.
  for (const name of [/Here/, /\[There\]/, /onerror/, /Elsewhere/]) {
    await page.goto('/');
    await page.getByText(name).click();
    expect(await isHacked()).toBe(false);
  }
  await page.goto('/#/n/1/iframe');
  await expect(page.getByText('No URL found')).toBeVisible();
  expect(await isHacked()).toBe(false);
});
