/*
 * Writes a PDF of 300 pages as the module loads, each with a heading and 42 numbered lines made by
 * repeating a few rules.
 */
import { writePdf } from './pdf.ts';

/**
 * Six chapters of 50 pages fill the 300: page 51 has index 50 and opens the second.
 */
const chapters = [
  'Paths and stairs',
  'Scaffolds',
  'Cranes and loads',
  'Boats and water',
  'Tools',
  'First aid',
];

const rules = [
  'Wear a helmet, a vest and firm shoes wherever work goes on.',
  'Keep to the marked paths, and never cross below a hanging load.',
  'Whoever finds something loose ties it down or calls somebody who can.',
  'Ladders stand on firm ground, and are tied at the top before anybody climbs.',
  'Nobody works alone over water, and a boat is always within call.',
  'What is broken gets a red label and goes back to the workshop the same day.',
  'Report what nearly went wrong as you would an accident.',
];

const lines = (page: number) =>
  Array.from({ length: 42 }, (_, line) => `${page}.${line + 1}  ${rules[(page * 3 + line) % rules.length]}`);

/** Long enough to tell whether a reader waits for all of it. */
export const handbook = writePdf(
  Array.from({ length: 300 }, (_, index) => [
    `${chapters[Math.floor(index / 50)]}, page ${index + 1}`,
    ...lines(index + 1),
  ]),
);
