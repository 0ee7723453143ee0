import { parseArgs } from 'node:util';
import { startPlatform } from './platform.ts';

const { values } = parseArgs({ options: { port: { type: 'string', default: '5171' } } });
const platform = await startPlatform({ port: Number(values.port) });
console.log(`Local platform: ${platform.url}`);
