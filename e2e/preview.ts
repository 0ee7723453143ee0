import { spawn } from 'node:child_process';
import { parseArgs } from 'node:util';
import { startPlatform } from '../local-platform/platform.ts';
import { serveApp } from './app-server.ts';
import { connectTo } from './connect.ts';

/**
 * Serves a development build with a platform of its own, on any port, so that several can run side by side:
 * npx node e2e/preview.ts --port=8041 [--watch]
 */
const { values } = parseArgs({
  options: { port: { type: 'string', default: '0' }, watch: { type: 'boolean', default: false } },
});
const folder = `dist-preview/${values.port}`;
const build = spawn(
  'ng',
  ['build', '--configuration=development', `--output-path=${folder}`, ...(values.watch ? ['--watch'] : [])],
  { stdio: 'inherit' },
);
process.on('exit', () => build.kill());
process.on('SIGTERM', () => process.exit());
if (!values.watch) await new Promise((resolve) => build.on('exit', resolve));

const platform = await startPlatform({ isLivedIn: true });
const fillIn = connectTo(platform.url);
const app = await serveApp({ folder: `${folder}/browser`, port: Number(values.port), fillIn });
console.log(`Application: ${app.url}\nPlatform: ${platform.url}`);
