/*
 * Prints screens to PDF, from the test browser and from Firefox, and questions the sheets that
 * readPaper makes of them: whether the end is there, whether a sheet is empty, whether texts
 * collide and where pages break. Every test plants a sign-in before it opens a screen. Where
 * content may still be loading, printing and checking are repeated together, because a sheet once
 * printed does not change.
 */
import { rememberSignIn } from './earlier-visit.ts';
import { FirefoxWindow, isFirefoxMissing } from './firefox-window.ts';
import { expect, test } from './lived-in-test.ts';
import { type Sheet, readPaper } from './paper.ts';

/**
 * In a list, '' matches only an entry that is itself empty. A sheet with nothing but a picture
 * passes, since the picture counts as text.
 */
function expectClean(sheets: Sheet[]): void {
  expect(sheets.map(({ text }) => text)).not.toContain('');
  expect(sheets.flatMap(({ spoilt }) => spoilt)).toEqual([]);
}

/** Each kind of screen, with what stands at its end; without that it is the last row. */
const screens: [kind: string, address: string, end?: string][] = [
  ['a form', 'n/3/incident-report', 'Form Version'],
  ['a document', 'n/10', '🖼'],
  ['a page with a document', 'n/11', '🖼'],
  ['an embedded page', 'n/15', '21:55 high'],
  ['a table', 'n/21'],
  ['a dashboard', 'n/24'],
  ['a menu of tables', 'n/25'],
  ['reports', 'n/30'],
  ['the risks', 'n/31'],
  ['the people', 'people'],
];

for (const [kind, address, end] of screens) {
  test(`paper shows ${kind} to the end, and no empty sheets`, async ({ page, platform }) => {
    test.slow();
    await rememberSignIn(page, platform.url, { username: 'admin' });
    await page.goto(`/#/${address}`);
    const lastRow = page.getByRole('row').last();
    // What is still loading is missing on paper.
    await expect(async () => {
      // Read anew at each try, as more rows may have arrived. Only the first word of the row is
      // sought, so "A-12 West gate" would be looked for as "A-12".
      const last = end ?? (await lastRow.innerText()).split(/\s/)[0];
      const sheets = await readPaper(await page.pdf({ format: 'A4' }));
      expectClean(sheets);
      const title = await page.locator('kh-header').innerText();
      expect([sheets[0].says(title), sheets.at(-1)!.says(last)]).toEqual([true, true]);
    }).toPass({ timeout: 120_000 });
  });
}

test('paper begins a long last answer below the questions before it', async ({ page, platform }) => {
  await rememberSignIn(page, platform.url, { username: 'admin' });
  await page.goto('/#/n/3/incident-report');
  const last = page.locator('kn-section kn-field').last();
  // Eighty more rows make the last answer too long for the rest of the first sheet. Were it moved
  // as a whole, that sheet would show the questions but no "Another row".
  await last.evaluate((field) => field.insertAdjacentHTML('beforeend', '<p>Another row</p>'.repeat(80)));
  const [first] = await readPaper(await page.pdf({ format: 'A4' }));
  expect([first.says('What happened?'), first.says('Another row')]).toEqual([true, true]);
});

test('Firefox prints each question with its answer, and each heading with what it stands over', async ({
  app,
  page,
  platform,
}) => {
  test.skip(isFirefoxMissing, 'Firefox is missing');
  test.slow();
  await rememberSignIn(page, platform.url, { username: 'admin' });
  await page.goto('/#/n/24');
  await page.getByRole('link', { name: /^INS-/ }).nth(1).click();
  await expect(page).toHaveURL(/form-data/);
  // Only the part after # is carried over, so that Firefox opens the very same form. It shares no
  // storage with the page and needs a sign-in of its own.
  const { hash } = new URL(page.url());
  const firefox = await FirefoxWindow.open(app.url);
  try {
    await rememberSignIn(firefox, platform.url, { username: 'admin' });
    await firefox.goto(`/${hash}`);
    // What is still loading is missing on paper.
    await expect(async () => {
      const sheets = await readPaper(await firefox.pdf());
      expectClean(sheets);
      const said = sheets.map(({ text }) => text).join('');
      // Sheets hold no white space, so the words run together. A digit right behind the question
      // means that its answer follows directly.
      expect(said).toMatch(/Workersonsite\d+.*Ofthesewithahelmet\d+/);
      expect(sheets.at(-1)!.says('Form Version')).toBe(true);
    }).toPass({ timeout: 120_000 });
    // Up to where the first page ends right below a heading.
    await firefox.evaluate((height) => {
      const room = document.createElement('div');
      room.style.height = height;
      document.querySelector('kn-field-list')!.prepend(room);
    }, '530px');
    const sheets = await readPaper(await firefox.pdf());
    // Takes the first sheet with the heading and expects the first question below it there too. A
    // heading left alone at the foot of a page fails here.
    expect(sheets.find((sheet) => sheet.says('State of the site'))!.says('Access and paths')).toBe(true);
  } finally {
    await firefox.close();
  }
});
