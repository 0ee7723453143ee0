import { renameSync } from 'node:fs';
import { join } from 'node:path';
import { checkSize } from './check-size.mjs';
import { installPackages, root, run } from './prepare.mjs';

installPackages();
await run('ng', ['build', ...process.argv.slice(2)]);
await run('node', ['scripts/join-scripts.mjs']);
await run('node', ['scripts/service-worker.mjs', 'dist/browser']);
// Served with the packages that they allow to use, and kept on no device.
const licences = '3rdpartylicenses.txt';
renameSync(join(root, 'dist', licences), join(root, 'dist/browser', licences));
checkSize();
await run('node', ['scripts/compress.mjs']);
