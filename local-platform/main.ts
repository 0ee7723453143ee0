/*
 * Starts a lived-in platform on the port from --port, or 5171, with its own set of projects, and
 * then prints its address and the demo users. Each line that the platform logs appears with a
 * prefix.
 */
import { parseArgs } from 'node:util';
import { firstOnDevice } from './content/demo.ts';
import { demoPassword, demoUsers } from './content/users.ts';
import { startPlatform } from './platform.ts';

const { values } = parseArgs({ options: { port: { type: 'string', default: '5171' } } });
const { url } = await startPlatform({
  port: Number(values.port),
  isLivedIn: true,
  content: { projects: firstOnDevice },
  log: (line) => console.log(`platform  ${line}`),
});

console.log(`Local platform: ${url}\nDemo users, all with the password ${demoPassword}:`);
for (const [username, about] of Object.entries(demoUsers)) console.log(`  ${username.padEnd(12)}${about}`);
