/*
 * Runs the local platform and the Angular development server side by side; when one ends or a
 * signal comes, both are stopped.
 */
import { installPackages, start } from './prepare.mjs';

installPackages();

const processes = [
  start('node', ['local-platform/main.ts', '--port=5171']),
  start('ng', ['serve', '--port=8031']),
];
const stop = () => processes.forEach(({ child }) => child.kill());
process.on('SIGINT', stop);
process.on('SIGTERM', stop);

// Neither is of use without the other.
process.exitCode = await Promise.race(processes.map(({ finished }) => finished));
stop();
