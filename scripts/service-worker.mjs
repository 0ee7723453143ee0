import { createHash } from 'node:crypto';
import { globSync, readFileSync, statSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { waysIn } from '../src/library/kit/markdown/own-route.ts';

// Gives a build its service worker, which has to know every file: node scripts/service-worker.mjs dist/browser
const [, , folder] = process.argv;

// Few documents need one of the many character maps: they come from the network.
const exclude = ['index.html', 'service-worker.js', 'assets/pdf/cmaps/*', '**/*.br'];
const names = globSync('**/*', { cwd: folder, exclude })
  .filter((name) => statSync(join(folder, name)).isFile())
  .map((name) => name.replaceAll('\\', '/'))
  .sort();

const version = createHash('sha256');
const files = {};
for (const name of names) {
  const content = readFileSync(join(folder, name));
  version.update(name).update(content);
  // A deployment may bring its own pictures and texts, but never its own scripts.
  const isExact = !name.startsWith('assets/');
  files[name] = isExact ? `sha384-${createHash('sha384').update(content).digest('base64')}` : '';
}

const main = names.find((name) => /^main-.*\.js$/.test(name));
const build = { version: version.digest('hex').slice(0, 12), main, waysIn: waysIn.source, files };
const worker = readFileSync('src/start-page/service-worker.js', 'utf8');
writeFileSync(join(folder, 'service-worker.js'), `const build = ${JSON.stringify(build)};\n${worker}`);
