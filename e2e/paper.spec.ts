import type { Page } from '@playwright/test';
import { OPS, getDocument } from 'pdfjs-dist/legacy/build/pdf.mjs';
import { rememberSignIn } from './earlier-visit.ts';
import { expect, test } from './lived-in-test.ts';

/** What each page of the paper says; a picture stands for itself. */
async function print(page: Page): Promise<string[]> {
  const paper = await getDocument({ data: new Uint8Array(await page.pdf({ format: 'A4' })) }).promise;
  return Promise.all(
    Array.from({ length: paper.numPages }, async (_, index) => {
      const sheet = await paper.getPage(index + 1);
      const [{ items }, { fnArray }] = await Promise.all([sheet.getTextContent(), sheet.getOperatorList()]);
      const pictures = fnArray.filter((operation) => operation === OPS.paintImageXObject);
      return [...items.map((item) => ('str' in item ? item.str : '')), ...pictures.map(() => '🖼')]
        .join(' ')
        .trim();
    }),
  );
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
      const last = end ?? (await lastRow.innerText()).split(/\s/)[0];
      const sheets = await print(page);
      expect(sheets).not.toContain('');
      expect(sheets.at(-1)).toContain(last);
    }).toPass({ timeout: 120_000 });
  });
}
