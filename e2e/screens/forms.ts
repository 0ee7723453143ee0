/*
 * Describes the menu, the incident report and the list of stored forms as objects that tests drive
 * through Playwright. Their locators are looked up again at each use, so an object can be made
 * before its page is open. Methods call one another through a shared constant, which lets a test
 * fill in a form as a whole or step by step.
 */
import type { Page } from '@playwright/test';
import { atRest } from '../at-rest.ts';

/** The menu beside the screens. */
export const menu = (page: Page) => ({
  async open(group: string, name: string) {
    await page.getByRole('button', { name: 'Menu' }).click();
    await page.getByRole('button', { name: group }).click();
    // Names match by part otherwise, so a longer name containing this one would match too.
    await page.getByRole('link', { name, exact: true }).click();
  },
});

export const photo = 'src/assets/favicon/favicon-192.png';

/** The form "Incident report", new or with a record. */
export const incidentScreen = (page: Page) => {
  const screen = {
    title: page.getByRole('textbox', { name: 'What happened?' }),
    report: page.getByRole('button', { name: 'Report', exact: true }),
    measures: page.getByRole('textbox', { name: 'What was done?' }),
    signature: page.getByRole('application', { name: 'Signature' }),
    close: page.getByRole('button', { name: 'Close the case' }),
    open: (address = 'n/3/incident-report') => page.goto(`/#/${address}`),

    choosePhoto: () => page.locator('input[type=file]').first().setInputFiles(photo),

    async addPhoto() {
      // Choosing does not wait for the page to deal with the file; the link with its name shows
      // that it has.
      await screen.choosePhoto();
      await page.getByRole('link', { name: photo.split('/').at(-1)! }).waitFor();
    },

    async sign() {
      await screen.signature.scrollIntoViewIfNeeded();
      const area = await atRest(async () => (await screen.signature.boundingBox())!);
      // Turns fractions of the area into points of the window: with a left edge of 100 and a width
      // of 200, x = 0.1 gives 120. The mouse takes such absolute points, so the area is measured
      // after scrolling.
      const at = (x: number, y: number) => [area.x + area.width * x, area.y + area.height * y] as const;
      await page.mouse.move(...at(0.1, 0.5));
      await page.mouse.down();
      for (let x = 0.1; x < 0.9; x += 0.04)
        await page.mouse.move(...at(x, 0.5 + Math.sin(x * 30) / 3), { steps: 2 });
      await page.mouse.up();
    },

    async answer(title: string) {
      await screen.title.fill(title);
      await page.getByText('Nearly an accident').click();
      await screen.sign();
    },

    async fill(title: string) {
      await screen.addPhoto();
      await screen.answer(title);
    },
  };
  return screen;
};

/** The submissions that wait on the device. */
export const storedForms = (page: Page) => {
  const screen = {
    open: () => page.goto('/#/offline-forms'),
    async uploadAll() {
      await screen.open();
      await screen.all.check();
      await screen.upload.click();
    },
    /** The frame shows it while there are any. */
    badge: page.locator('kh-header .badge'),
    rows: page.locator('[data-row]'),
    all: page.getByRole('main').getByRole('checkbox').first(),
    upload: page.getByRole('button', { name: 'Upload' }),
  };
  return screen;
};
