/*
 * Runs the checks one after the other, from lint to the end-to-end tests, all with the same
 * Chromium. A failing step ends the process inside `run`, so nothing after it starts.
 */
import { spawnSync } from 'node:child_process';
import { installFromDebian, installPackages, run } from './prepare.mjs';

installPackages();
const { ensureChromium } = await import('./chromium.mjs');
const CHROME_BIN = await ensureChromium();

/**
 * The closing line appears only after success, with the time in seconds: 12345 ms become 12.3 s. A
 * step can override CHROME_BIN through env.
 */
async function step(title, command, args, env) {
  console.log(`\n── ${title}`);
  const start = Date.now();
  await run(command, args, { CHROME_BIN, ...env });
  console.log(`   ${title}: ${((Date.now() - start) / 1000).toFixed(1)} s`);
}

await step('Lint and folder rules', 'eslint', ['.']);
await step('Format', 'prettier', ['--check', '--log-level=warn', '.']);
await step('Types of the tools', 'tsc', ['-p', 'tsconfig.tools.json']);
await step('Tests of the tools and the local platform', 'node', [
  '--test',
  'eslint-rules/*.spec.js',
  'local-platform/**/*.spec.ts',
]);
await step('Unit and component tests', 'ng', ['test']);
await step('Production build', 'node', ['scripts/build.mjs']);
// Without them the journeys in Safari's engine and in Firefox say that they were left out.
if (spawnSync('which', ['WebKitWebDriver', 'Xvfb', 'firefox']).status !== 0) {
  console.log("Installing Safari's engine and Firefox…");
  // Its answer is ignored: where it can install nothing, the run goes on.
  installFromDebian('webkit2gtk-driver', 'xvfb', 'firefox-esr');
}
await step('End-to-end tests', 'playwright', ['test', '--config=e2e/playwright.config.ts']);
