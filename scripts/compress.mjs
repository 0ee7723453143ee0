import { globSync } from 'node:fs';
import { readFile, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { promisify } from 'node:util';
import { brotliCompress } from 'node:zlib';
import { root } from './prepare.mjs';

// Puts a smaller copy beside each script and style, for servers to send: making it takes too long while a phone waits.
const folder = join(root, 'dist/browser');
// A deployment that changes files writes that one anew.
const names = globSync('**/*.{css,js,wasm}', { cwd: folder, exclude: ['service-worker.js'] });
await Promise.all(
  names.map(async (name) => {
    const file = join(folder, name);
    await writeFile(`${file}.br`, await promisify(brotliCompress)(await readFile(file)));
  }),
);
