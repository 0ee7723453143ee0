/*
 * Builds the bench application, opens it in Chromium and prints how long its forms, tables and
 * content page take. The first argument names the kinds to measure and the second the sizes, both
 * separated by commas. Every figure comes from a call sent as text to the functions that the page
 * puts on window. Forms end up in one table, lists and content in lines of their own.
 */
import { spawnSync } from 'node:child_process';
import { readFile } from 'node:fs/promises';
import { extname, join } from 'node:path';
import { chromium } from '@playwright/test';
import { type Measurement, median } from './measurement.ts';

const sizes = process.argv[3]?.split(',').map(Number) ?? [100, 1000, 3000];
const asked = process.argv[2]?.split(',');
/**
 * Without a first argument every kind counts as asked. 'tables' and 'content' pass this test too,
 * further down.
 */
const isAsked = (kind: string) => asked?.includes(kind) ?? true;
const kinds = ['bare', 'ours', 'form', 'plain', 'types', 'lists', 'computed'].filter(isAsked);
/** Nobody fills in more of these. */
const largest: Record<string, number> = { types: 200, lists: 120, computed: 300 };
/** An isolated page has a clock of microseconds. */
const headers = {
  'Cross-Origin-Opener-Policy': 'same-origin',
  'Cross-Origin-Embedder-Policy': 'require-corp',
};
const types: Record<string, string> = { '.html': 'text/html', '.js': 'text/javascript', '.css': 'text/css' };

const build = spawnSync('ng', ['build', 'bench'], { stdio: ['ignore', 'ignore', 'inherit'] });
// The status is null when the command could not be started, so that ends the run as well.
if (build.status !== 0) process.exit(1);

const browser = await chromium.launch({ executablePath: process.env['CHROME_BIN'] });

/** Each measurement has a page of its own; the median of three counts. */
async function measure<Name extends string>(call: string): Promise<Record<Name, number>> {
  const runs: Record<Name, number>[] = [];
  for (let run = 0; run < 3; run++) {
    const page = await browser.newPage();
    // No server listens: requests are answered from the build's folder, "/" with its index.html. A
    // file that cannot be read gives an empty body instead of a failed request.
    await page.route('**/*', async (route) => {
      const path = new URL(route.request().url()).pathname.replace(/\/$/, '/index.html');
      const body = await readFile(join('dist/bench/browser', path)).catch(() => '');
      await route.fulfill({ body, headers, contentType: types[extname(path)] ?? 'text/plain' });
    });
    await page.goto('http://localhost/');
    // The page sets its measuring functions in one statement, so once this one is there the others
    // are too.
    await page.waitForFunction('window.measure');
    runs.push(await page.evaluate(call));
    await page.close();
  }
  const names = Object.keys(runs[0]) as Name[];
  return Object.fromEntries(names.map((name) => [name, median(runs.map((run) => run[name]))])) as never;
}

const results: Record<string, Record<string, string>> = {};
for (const size of sizes) {
  for (const kind of kinds) {
    // A size above the kind's limit is lowered, but the column keeps the size asked for: 'types'
    // at 1000 measures 200 fields.
    const { open, whole, key } = await measure<keyof Measurement>(
      `measure('${kind}', ${Math.min(size, largest[kind] ?? size)})`,
    );
    (results[kind] ??= {})[`${size}: open`] = `${open.toFixed(0)} ms`;
    results[kind][`${size}: whole`] = `${whole.toFixed(0)} ms`;
    results[kind][`${size}: key`] = `${key.toFixed(3)} ms`;
  }
}
console.table(results);

/** A page of a list holds 100 records. */
for (const records of isAsked('tables') ? [100, 100_000] : []) {
  const { first, twentieth } = await measure<'first' | 'twentieth'>(`measureTable(${records})`);
  // With 100 records there is no further page, so the second figure is left out.
  const last = records > 100 ? `, the twentieth ${twentieth.toFixed(0)} ms` : '';
  console.log(`A list of ${records}: the first page takes ${first.toFixed(0)} ms${last}`);
}

if (isAsked('content')) {
  const { whole, pictures } = await measure<'whole' | 'pictures'>('measureContent(200)');
  console.log(
    `A page of 200 fields takes ${whole.toFixed(0)} ms and asks for ${pictures} of its 100 pictures`,
  );
}
await browser.close();
