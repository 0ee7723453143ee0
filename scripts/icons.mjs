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
  return `  ${key}: '${round(path)}',`;
}

/** How many numbers each command takes, and which of them go along x. */
const commands = { m: 'xy', l: 'xy', h: 'x', v: 'y', q: 'xyxy', t: 'xy', z: '' };

/**
 * To whole units, of which an icon is 960 wide: nobody sees the rest, and every first visit loads it. Each point is
 * rounded by itself, so that no outline drifts.
 */
function round(path) {
  let [exact, drawn] = [
    { x: 0, y: 0 },
    { x: 0, y: 0 },
  ];
  let start = { exact, drawn };
  const parts = [];
  for (const [, command, list] of path.matchAll(/([a-z])([^a-z]*)/gi)) {
    const axes = commands[command.toLowerCase()];
    const isAbsolute = command !== command.toLowerCase();
    const numbers = (list.match(/-?(\d*\.\d+|\d+)/g) ?? []).map(Number);
    parts.push(command);
    if (!axes) [exact, drawn] = [start.exact, start.drawn];
    for (let from = 0; from < numbers.length; from += axes.length) {
      const [exactEnd, drawnEnd] = [{ ...exact }, { ...drawn }];
      [...axes].forEach((axis, index) => {
        exactEnd[axis] = numbers[from + index] + (isAbsolute ? 0 : exact[axis]);
        drawnEnd[axis] = Math.round(exactEnd[axis]);
        parts.push(drawnEnd[axis] - (isAbsolute ? 0 : drawn[axis]));
      });
      [exact, drawn] = [exactEnd, drawnEnd];
    }
    if (command.toLowerCase() === 'm') start = { exact, drawn };
  }
  return parts
    .join(' ')
    .replace(/ ?([a-z]) ?/gi, '$1')
    .replaceAll(' -', '-');
}

/** The first ones are those that people see on their way in: what every visit loads stays small by that. */
const { first, others } = JSON.parse(readFileSync(join(folder, 'icons.json'), 'utf8'));
write('first-icon-shapes.ts', 'firstIconShapes', first);
write('icon-shapes.ts', 'iconShapes', others);

function write(file, constant, names) {
  const lines = [
    '// Drawn by scripts/icons.mjs from icons.json.',
    `export const ${constant} = {`,
    ...Object.entries(names).map(([name, artwork]) => shapeOf(name, artwork)),
    '};',
    '',
  ];
  writeFileSync(join(folder, file), lines.join('\n'));
}
