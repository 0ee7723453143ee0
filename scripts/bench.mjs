import { installPackages, run } from './prepare.mjs';

installPackages();
const { ensureChromium } = await import('./chromium.mjs');
await run('node', ['bench/main.ts'], { CHROME_BIN: await ensureChromium() });
