import { spawn, spawnSync } from 'node:child_process';
import { createHash } from 'node:crypto';
import { existsSync, readFileSync, writeFileSync } from 'node:fs';
import { delimiter, join } from 'node:path';
import { fileURLToPath } from 'node:url';

export const root = fileURLToPath(new URL('..', import.meta.url));
const modules = join(root, 'node_modules');

/** The tools run on the Node that package.json pins, whatever Node the machine has. */
const environment = {
  ...process.env,
  PATH: join(modules, '.bin') + delimiter + process.env.PATH,
  NG_CLI_ANALYTICS: 'false',
};

const windows = process.platform === 'win32';

/** Installs the packages unless they are those that package-lock.json asks for. */
export function installPackages() {
  const lock = createHash('sha256')
    .update(readFileSync(join(root, 'package-lock.json')))
    .digest('hex');
  const stamp = join(modules, '.installed');
  if (existsSync(stamp) && readFileSync(stamp, 'utf8') === lock) return;
  console.log('Installing packages…');
  const options = { cwd: root, stdio: 'inherit', shell: windows };
  const { status } = spawnSync('npm', ['ci', '--no-audit', '--no-fund', '--loglevel=error'], options);
  if (status !== 0) process.exit(status ?? 1);
  writeFileSync(stamp, lock);
}

/** Says whether this machine is one of Debian's, where packages can be installed; whether they were, their programs tell. */
export function installFromDebian(...packages) {
  if (process.getuid?.() !== 0 || !existsSync('/etc/debian_version')) return false;
  spawnSync('apt-get', ['update', '-q'], { stdio: 'ignore' });
  spawnSync('apt-get', ['install', '-y', '-q', ...packages], { stdio: ['ignore', 'ignore', 'inherit'] });
  return true;
}

/** Starts a tool of the workspace; `finished` settles with its exit code. */
export function start(command, args = [], env = {}) {
  const child = spawn(command, args, {
    cwd: root,
    stdio: 'inherit',
    shell: windows,
    env: { ...environment, ...env },
  });
  const finished = new Promise((resolve, reject) => {
    child.on('error', reject);
    child.on('exit', (code, signal) => resolve(code ?? (signal ? 1 : 0)));
  });
  return { child, finished };
}

/** Runs a tool to its end; its failure ends this process too. */
export async function run(command, args, env) {
  const code = await start(command, args, env).finished;
  if (code !== 0) process.exit(code);
}
