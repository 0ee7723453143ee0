import { installPackages, run } from './prepare.mjs';

installPackages();
await run('ng', ['build', ...process.argv.slice(2)]);
