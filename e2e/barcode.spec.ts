/*
 * Holds a filmed barcode before the browser's camera and checks that the field gets its text and
 * that the camera goes off afterwards. The film is written while this module loads, as its path is
 * part of the browser's launch options. Before each test a wrapper around `getUserMedia` collects
 * the tracks of each stream, and `cameras` reads their states from the page.
 */
import type { Page } from '@playwright/test';
import { filmBarcode } from './barcode-film.ts';
import { rememberSignIn } from './earlier-visit.ts';
import { expect, test } from './test.ts';

test.use({
  launchOptions: {
    executablePath: process.env['CHROME_BIN'],
    args: [
      '--use-fake-device-for-media-stream',
      '--use-fake-ui-for-media-stream',
      `--use-file-for-fake-video-capture=${filmBarcode('HB-4711')}`,
    ],
  },
});

const scanner = (page: Page) => page.getByRole('dialog', { name: 'Scan Barcode' });
const field = (page: Page) => page.getByPlaceholder('Type or scan').first();

/** Of every camera that was on, whether it still is. */
const cameras = (page: Page) =>
  page.evaluate(() =>
    (window as { tracks?: MediaStreamTrack[] }).tracks!.map(({ readyState }) => readyState),
  );

test.beforeEach(async ({ page, platform }) => {
  platform.reset();
  await rememberSignIn(page, platform.url, { username: 'admin' });
  // Has to be registered before the application loads, so that it finds the wrapper in place of
  // the browser's own method.
  await page.addInitScript(() => {
    const tracks: MediaStreamTrack[] = [];
    const { mediaDevices } = navigator;
    // The method fails when it is called without its `mediaDevices`, hence the binding.
    const open = mediaDevices.getUserMedia.bind(mediaDevices);
    mediaDevices.getUserMedia = async (wanted) => {
      const stream = await open(wanted);
      tracks.push(...stream.getTracks());
      return stream;
    };
    Object.assign(window, { tracks });
  });
  await page.goto('/');
  await page.goto('/#/n/5/every-field');
  await field(page).waitFor();
});

const scan = (page: Page) => page.getByRole('button', { name: 'Scan Barcode' }).first().click();

test('a barcode before the camera fills the field', async ({ page }) => {
  await scan(page);
  await expect(field(page)).toHaveValue('HB-4711');
  await expect(scanner(page)).toBeHidden();
  expect(await cameras(page)).toEqual(['ended']);
});

test('the camera is off however the scanner is left', async ({ page }) => {
  // Without its reader the scanner goes on waiting.
  await page.route('**/zxing_reader.wasm', () => undefined);
  const ways = [
    () => scanner(page).getByRole('button', { name: 'Close' }).click(),
    () => page.keyboard.press('Escape'),
    () => page.goBack(),
  ];
  for (const [index, leave] of ways.entries()) {
    await scan(page);
    // Tracks are never taken off the list, so the second round waits for two. Leaving before the
    // camera is on would prove nothing.
    await expect.poll(() => cameras(page)).toHaveLength(index + 1);
    await leave();
    await expect(scanner(page)).toBeHidden();
    await expect.poll(() => cameras(page)).toEqual(Array(index + 1).fill('ended'));
  }
});
