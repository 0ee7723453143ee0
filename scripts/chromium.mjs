/*
 * Finds a Chromium for the tools, and installs one only when the search comes back empty.
 */
import { existsSync } from 'node:fs';
import { delimiter, join } from 'node:path';
import { installFromDebian, run } from './prepare.mjs';

const names = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable'];
const places = [
  '/Applications/Google Chrome.app/Contents/MacOS/Google Chrome',
  'C:\\Program Files\\Google\\Chrome\\Application\\chrome.exe',
];

async function findChromium() {
  const { chromium } = await import('playwright-core');
  const onPath = process.env.PATH.split(delimiter).flatMap((folder) =>
    names.map((name) => join(folder, name)),
  );
  // The first path that exists wins: CHROME_BIN goes before PATH, and Playwright's own browser
  // comes last.
  return [process.env.CHROME_BIN, ...onPath, ...places, chromium.executablePath()].find(
    (path) => path && existsSync(path),
  );
}

/** The path of a Chromium, installed first where the machine has none. */
export async function ensureChromium() {
  const found = await findChromium();
  if (found) return found;
  console.log('Installing Chromium…');
  // installFromDebian answers true even if apt-get failed, so only the second search tells whether
  // there is a browser now.
  if (!installFromDebian('chromium')) await run('playwright', ['install', 'chromium']);
  const installed = await findChromium();
  if (!installed) throw new Error('No Chromium was found or could be installed; name one in CHROME_BIN.');
  return installed;
}
