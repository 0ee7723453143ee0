import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { gzipSync } from 'node:zlib';
import { root } from './prepare.mjs';

/** What may load before a user has signed in, compressed. Lower it as soon as the figure allows. */
const budget = 220_000;

/**
 * Entry points of the build that the way to a signed-in user opens. Few ask for help, have a PIN, follow an invitation or
 * set up one-time codes.
 */
export const early = [
  /^src\/main\.ts$/,
  /^src\/app\/auth\/(?!complete-registration|contact-info-modal|pin-lock|mfa\/authenticator)/,
  /^angular:(styles|script|polyfills)/,
];

/** The files of a build that come with these entry points, given by their paths or by patterns. */
export function loadedWith(entryPoints, outputs) {
  const loaded = new Set();
  function load(file) {
    if (loaded.has(file) || !outputs[file]) return;
    loaded.add(file);
    for (const { path, kind } of outputs[file].imports) if (kind === 'import-statement') load(path);
  }
  for (const [file, { entryPoint }] of Object.entries(outputs)) {
    if (entryPoint && entryPoints.some((name) => entryPoint.match(name))) load(file);
  }
  return loaded;
}

/** Fails the build when the way to a signed-in user has grown too heavy. */
export function checkSize() {
  const { outputs } = JSON.parse(readFileSync(join(root, 'dist/browser-stats.json'), 'utf8'));
  const loaded = [...loadedWith(early, outputs)];
  const sizes = loaded.map((file) => gzipSync(readFileSync(join(root, 'dist/browser', file))).length);
  const total = sizes.reduce((sum, size) => sum + size, 0);
  const figures = `${(total / 1000).toFixed(0)} kB of ${budget / 1000} kB, compressed`;
  console.log(`Loads before signing in: ${figures}`);
  if (total > budget) throw new Error(`Too much loads before signing in: ${figures}`);
}
