import { createHash } from 'node:crypto';
import { readFileSync, rmSync, writeFileSync } from 'node:fs';
import { basename, join } from 'node:path';
import { rolldown } from 'rolldown';
import { early, loadedWith } from './check-size.mjs';
import { root } from './prepare.mjs';

// The builder cuts wherever two late screens share something: more than a hundred small scripts at each start. This
// joins those that most users need, in the last build: node scripts/join-scripts.mjs

const folder = join(root, 'dist/browser');
const startPage = join(folder, 'index.html');
const statsFile = join(root, 'dist/browser-stats.json');

const stats = JSON.parse(readFileSync(statsFile, 'utf8'));
const { outputs } = stats;

/** What they become, each with the entry points that it serves. A file goes into the first that needs it. */
const parts = {
  main: early,
  // The first screen asks for the names of the months, a sign-in for a database.
  libraries: [/^node_modules\//],
  // Whoever follows an invitation, has a PIN or asks for help waits for no more than that.
  access: [/^src\/app\/auth\//],
  home: loadedBy('src/app/start/way-home.ts'),
  form: loadedBy('src/app/start/way-to-form.ts'),
};

for (const entryPoint of Object.values(parts).flat()) {
  if (!loadedWith([entryPoint], outputs).size) throw new Error(`Nothing in the build goes by ${entryPoint}`);
}

const main = Object.keys(outputs).find((file) => outputs[file].entryPoint === 'src/main.ts');
const scripts = await bundle();
const former = new Set(scripts.flatMap(({ moduleIds }) => moduleIds.map((id) => basename(id))));

const start = scripts.find(({ isEntry }) => isEntry);
const page = readFileSync(startPage, 'utf8')
  .replace(main, start.fileName)
  .replace(digest(readFileSync(join(folder, main))), digest(start.code))
  .replace(/(?<="integrity":){.*?}/, (digests) =>
    JSON.stringify(renew(JSON.parse(digests), ({ fileName, code }) => [`./${fileName}`, digest(code)])),
  );
writeFileSync(startPage, page);
writeFileSync(statsFile, JSON.stringify({ ...stats, outputs: renew(outputs, describe) }));
for (const file of former) rmSync(join(folder, file), { force: true });
for (const { fileName, code } of scripts) writeFileSync(join(folder, fileName), code);

/** What a file of the application loads late. */
function loadedBy(file) {
  const { imports } = stats.inputs[file];
  return imports.filter(({ kind }) => kind === 'dynamic-import').map(({ path }) => path);
}

async function bundle() {
  const build = await rolldown({
    input: join(folder, main),
    preserveEntrySignatures: 'allow-extension',
    // The builder has taken out what nothing uses.
    treeshake: false,
  });
  const { output } = await build.generate({
    codeSplitting: {
      groups: [{ name: choosePart(), debugName: 'usual way' }],
      includeDependenciesRecursively: false,
    },
    entryFileNames: 'main-[hash].js',
    chunkFileNames: 'chunk-[hash].js',
    minify: { mangle: true, compress: false },
  });
  await build.close();
  return output;
}

/** Names the script that a file goes into; none where it stays by itself. */
function choosePart() {
  const usual = loadedWith([...parts.home, ...parts.form], outputs);
  const needs = Object.entries(parts).map(([name, entryPoints]) => ({
    name,
    files: loadedWith(entryPoints, outputs),
  }));
  return (id) => {
    const file = basename(id);
    return usual.has(file) ? needs.find(({ files }) => files.has(file)).name : null;
  };
}

function digest(code) {
  return `sha384-${createHash('sha384').update(code).digest('base64')}`;
}

/** A list by file, with the new scripts in the place of the former ones. */
function renew(list, describe) {
  const others = Object.entries(list).filter(([file]) => !former.has(basename(file)));
  return Object.fromEntries([...others, ...scripts.map(describe)]);
}

/** As the builder does in its stats. */
function describe({ fileName, code, moduleIds, facadeModuleId, exports, imports, dynamicImports }) {
  const named = (kind) => (path) => ({ path, kind });
  const description = {
    bytes: Buffer.byteLength(code),
    inputs: Object.assign({}, ...moduleIds.map((id) => outputs[basename(id)]?.inputs)),
    imports: [...imports.map(named('import-statement')), ...dynamicImports.map(named('dynamic-import'))],
    exports,
    entryPoint: facadeModuleId && outputs[basename(facadeModuleId)].entryPoint,
  };
  return [fileName, description];
}
