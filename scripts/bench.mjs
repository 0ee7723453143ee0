/*
 * Runs bench/main.ts with the given arguments, on a Chromium found or installed first.
 */
import { installPackages, run } from './prepare.mjs';

installPackages();
const { ensureChromium } = await import('./chromium.mjs');
await run('node', ['bench/main.ts', ...process.argv.slice(2)], { CHROME_BIN: await ensureChromium() });
