import { readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { root } from './prepare.mjs';

// Draws the icon sprite: to add an icon, add its name and the name of its artwork to icons.json, then run this.
const folder = join(root, 'src/library/kit/icon');
const artwork = join(root, 'node_modules/@material-symbols/svg-400/rounded');

/** Outlines where the name asks for no more, since the product's icons are filled shapes. */
function shapeOf(name, file) {
  const svg = readFileSync(join(artwork, `${file}.svg`), 'utf8');
  const path = / d="([^"]+)"/.exec(svg)?.[1];
  if (!path) throw new Error(`icons.json: the artwork "${file}" of "${name}" has no path`);
  const key = /^\w+$/.test(name) ? name : `'${name}'`;
  return `  ${key}: '${path}',`;
}

const names = JSON.parse(readFileSync(join(folder, 'icons.json'), 'utf8'));
const shapes = Object.entries(names).map(([name, file]) => shapeOf(name, file));
const lines = [
  '// Drawn by scripts/icons.mjs from icons.json.',
  'export const iconShapes = {',
  ...shapes,
  '};',
  '',
];
writeFileSync(join(folder, 'icon-shapes.ts'), lines.join('\n'));
