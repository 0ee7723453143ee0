/*
 * Drives the built application in a browser robbed of newer features. growOld deletes the listed
 * globals before any script of the page runs, and rewrites styles, scripts, the start page and the
 * worker on their way to the browser. It must come before the first navigation, because init
 * scripts and routes only affect what loads later. It also reads dist/browser from disk, so the
 * tests need a finished build there. The second test measures contrast and position from what the
 * aged browser renders.
 */
import { readFile } from 'node:fs/promises';
import type { Locator, Page } from '@playwright/test';
import { rememberSignIn } from './earlier-visit.ts';
import { expectWhole } from './incidents.ts';
import { incidentScreen } from './screens/forms.ts';
import { loginFormScreen } from './screens/sign-in.ts';
import { expect, test } from './test.ts';

/** What iOS 17.0, or another browser of its autumn, does not have. */
const lacking = `
  AbortSignal.any Array.fromAsync Error.isError JSON.isRawJSON JSON.rawJSON Map.groupBy Math.f16round
  Math.sumPrecise Object.groupBy Promise.try Promise.withResolvers RegExp.escape URL.canParse URL.parse
  ArrayBuffer.prototype.detached ArrayBuffer.prototype.transfer ArrayBuffer.prototype.transferToFixedLength
  Blob.prototype.bytes Request.prototype.bytes Response.prototype.bytes Element.prototype.checkVisibility
  Map.prototype.getOrInsert Map.prototype.getOrInsertComputed
  WeakMap.prototype.getOrInsert WeakMap.prototype.getOrInsertComputed
  PointerEvent.prototype.getCoalescedEvents ReadableStream.from ReadableStream.prototype.values
  Set.prototype.difference Set.prototype.intersection Set.prototype.isDisjointFrom Set.prototype.isSubsetOf
  Set.prototype.isSupersetOf Set.prototype.symmetricDifference Set.prototype.union
  Uint8Array.fromBase64 Uint8Array.fromHex Uint8Array.prototype.setFromBase64 Uint8Array.prototype.setFromHex
  Uint8Array.prototype.toBase64 Uint8Array.prototype.toHex
  Iterator.prototype.drop Iterator.prototype.every Iterator.prototype.filter Iterator.prototype.find
  Iterator.prototype.flatMap Iterator.prototype.forEach Iterator.prototype.map Iterator.prototype.reduce
  Iterator.prototype.some Iterator.prototype.take Iterator.prototype.toArray Iterator
  AsyncDisposableStack CookieStore DisposableStack Float16Array Highlight Intl.DurationFormat SuppressedError
  Temporal URLPattern cookieStore navigation requestIdleCallback scheduler trustedTypes
`;

/**
 * Undefined is part of the type because a path may lead through something that this browser or
 * this scope does not have.
 */
type Owner = Record<string, unknown> | undefined;

/** Runs in the page and in its workers, before anything else. */
function takeAway(names: string): void {
  // This function travels as source text, so it may use nothing from outside its own body.
  // Trimming keeps the line breaks around the list from yielding an empty name. The order of the
  // list matters: `Iterator` stands after its prototype's methods, since these could not be
  // reached through it once it is gone.
  for (const path of names.trim().split(/\s+/)) {
    const keys = path.split('.');
    const name = keys.pop()!;
    // Walks down to the parent of the last name: "Map.prototype.getOrInsert" leaves `getOrInsert`
    // as the name and ends at Map.prototype. A plain name like "Temporal" leaves no keys, so its
    // owner is globalThis. In a worker there is no Element, so that path ends in undefined and is
    // skipped.
    const owner = keys.reduce((value, key) => value?.[key] as Owner, globalThis as Owner);
    if (owner) delete owner[name];
  }
}

/** Colours reckoned from others, and a block with its text in the middle. By another name no browser knows them. */
const lackingStyles = /(?<=oklch)\(from|(?<=:state)\(old|align-content:center(?=\})/g;

async function growOld(page: Page): Promise<void> {
  await page.addInitScript(takeAway, lacking);
  // This pattern matches the worker's script too, but Playwright asks the route registered last
  // first, so the worker goes to the handler below. Registered the other way round, the worker
  // would keep its newer features.
  await page.route(/\.(css|js)$/, async (route) => {
    const { pathname } = new URL(route.request().url());
    const text = await readFile(`dist/browser${pathname}`, 'utf8');
    const contentType = pathname.endsWith('css') ? 'text/css' : 'text/javascript';
    // `$&` puts back what was matched: `oklch(from` becomes `oklch-of-2024(from`, and
    // `align-content:center}` becomes `-of-2024align-content:center}`. The browser drops
    // declarations that it does not know, so the fallbacks have to do the work.
    await route.fulfill({ contentType, body: text.replace(lackingStyles, '-of-2024$&') });
  });
  // Else the browser would refuse what was changed.
  await page.route('/', async (route) => {
    const response = await route.fetch();
    await route.fulfill({ response, body: (await response.text()).replaceAll('integrity', 'unchecked') });
  });
  await page.route('**/worker-*.js', async (route) => {
    const response = await route.fetch();
    // Init scripts do not run in workers, so the function's source is put in front of the worker's
    // own code and called at once. JSON.stringify turns the list with its line breaks into a valid
    // string literal.
    const body = `(${takeAway})(${JSON.stringify(lacking)});${await response.text()}`;
    await route.fulfill({ response, body });
  });
}

/** Between a text and the ground that it stands on. */
const contrastOf = (text: Locator) =>
  text.evaluate((element) => {
    // A canvas of one pixel turns any notation of a colour, oklch included, into plain red, green
    // and blue bytes.
    const pen = new OffscreenCanvas(1, 1).getContext('2d')!;
    const paint = (colour: string) => {
      pen.fillStyle = colour;
      pen.fillRect(0, 0, 1, 1);
      // The relative luminance of WCAG, with 0.05 already added for the ratio: white gives 1.05
      // and black 0.05, hence at most 21. Alpha is left out, because the pixel already holds the
      // blended colour.
      const [red, green, blue] = [...pen.getImageData(0, 0, 1, 1).data].map((part) =>
        part > 10 ? ((part / 255 + 0.055) / 1.055) ** 2.4 : part / 3294,
      );
      return 0.2126 * red + 0.7152 * green + 0.0722 * blue + 0.05;
    };
    const grounds: string[] = [];
    // Goes outwards from the element but collects with unshift, so the outermost background is
    // painted first and a translucent one blends with what lies behind it.
    for (let around: Element | null = element; around; around = around.parentElement)
      grounds.unshift(getComputedStyle(around).backgroundColor);
    // Every background has to be painted, though only the last result counts: it is the ground as
    // one sees it.
    const ground = grounds.map(paint).at(-1)!;
    // Must come after the grounds, so that a translucent text colour blends with them as well.
    const ink = paint(getComputedStyle(element).color);
    return Math.max(ink, ground) / Math.min(ink, ground);
  });

// What a test has changed counts as come from elsewhere, and would not reach the platform.
test.use({ permissions: ['local-network-access'] });

test.beforeEach(({ platform }) => platform.reset());

test('on a phone of 2023 one signs in, sends a form, and reads a table, a report and a document', async ({
  page,
  platform,
  faults,
}) => {
  await growOld(page);
  await loginFormScreen(page).signIn('inspector');
  await expect(page.getByRole('heading', { name: 'Harbour Bridge', level: 1 })).toBeVisible();

  const form = incidentScreen(page);
  await form.open();
  await form.fill('Loose plank');
  await form.report.click();
  await expect(page.getByText('Form Saved')).toBeVisible();
  expectWhole(platform, 'Loose plank');

  await page.goto('/#/n/21/inspection-table');
  await expect(page.locator('[data-row]').first()).toBeVisible();
  await page.goto('/#/n/30/custom/year;start=2020-01-01;end=2029-12-31;interval=monthly');
  // A figure that starts with 1 to 9 shows that the chart has counted something; a chart of zeros
  // would not do.
  await expect(page.locator('kh-report').getByRole('img').first()).toHaveAccessibleName(/: [1-9]/);

  // Listening starts before the navigation, since the worker may start before the page number
  // shows. It is awaited only further down.
  const worker = page.waitForEvent('worker');
  await page.goto('/#/n/10/pdf-viewer/4');
  await expect(page.getByText('1 / 300')).toBeVisible();
  await expect(page.locator('canvas').first()).toBeVisible();
  // Makes sure that the worker was aged too; otherwise the document would prove nothing about old
  // phones.
  expect(await (await worker).evaluate(() => 'groupBy' in Map)).toBe(false);
  expect(faults).toEqual([]);
});

test('on a phone of 2023 one can read what stands on a colour, and buttons have their text in the middle', async ({
  page,
  platform,
}) => {
  await growOld(page);
  await rememberSignIn(page, platform.url, { username: 'admin' });
  await page.goto('/#/n/24/dashboard');
  const title = page.getByRole('link', { name: /- Inspections/ });
  await expect(title).toBeVisible();
  // WCAG asks for at least 4.5 to 1 for text of normal size.
  expect(await contrastOf(title)).toBeGreaterThan(4.5);

  await page.goto('/#/n/5/every-field');
  const answer = page.getByText('Fits', { exact: true });
  await answer.click();
  // Measured again until it holds, as the colours may still be changing right after the click.
  await expect.poll(() => contrastOf(answer)).toBeGreaterThan(4.5);
  const distanceFromMiddle = await answer.evaluate((element) => {
    const text = document.createRange();
    text.selectNodeContents(element);
    const [inner, outer] = [text, element].map((part) => part.getBoundingClientRect());
    // Top plus bottom is twice the middle, hence the half. Text from 12 to 28 in a button from 0
    // to 44 gives |40 - 44| / 2 = 2, which is just too much.
    return Math.abs(inner.top + inner.bottom - outer.top - outer.bottom) / 2;
  });
  expect(distanceFromMiddle).toBeLessThan(2);
});
