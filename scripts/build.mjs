import { checkSize } from './check-size.mjs';
import { installPackages, run } from './prepare.mjs';

installPackages();
await run('ng', ['build', ...process.argv.slice(2)]);
await run('node', ['scripts/join-scripts.mjs']);
await run('node', ['scripts/service-worker.mjs', 'dist/browser']);
checkSize();
await run('node', ['scripts/compress.mjs']);
