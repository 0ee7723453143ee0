import { color as readColour } from 'chart.js/helpers';

/** By the keys that reports use for them; key 2 and 7 are one. */
export const ReportPalette: Readonly<Record<string, string>> = {
  1: '#146734',
  2: '#D5AA4D',
  3: '#9F3715',
  4: '#51657F',
  5: '#838382',
  6: '#C2B4A3',
  7: '#D5AA4D',
  8: '#EADBAB',
  9: '#B18272',
  10: '#575756',
  11: '#640D0D',
  12: '#4480AB',
  13: '#9DB5C5',
  14: '#585EAA',
  15: '#8490C8',
};

export const ReportColourNames: Readonly<Record<string, string>> = {
  blue: '#0037F1',
  green: '#8BC34A',
  darkGreen: '#008837',
  yellow: '#FFEB3B',
  orange: '#FF9800',
  red: '#F44336',
  purple: '#7F3AB7',
  darkBlue: '#3F51B5',
};

/** A name, a key of the palette, or any colour. */
export const toColour = (name: string): string => ReportColourNames[name] ?? ReportPalette[name] ?? name;

/** Of the project's theme, or the application's own. */
function getThemeColours(): string[] {
  const style = getComputedStyle(document.documentElement);
  return ['--brand-accent', '--brand', '--primary-action']
    .map((name) => style.getPropertyValue(name).trim())
    .filter(Boolean);
}

/** One for each slice, none of which looks like another. */
export const getSliceColours = (): string[] =>
  [...getThemeColours(), ...Object.values(ReportPalette)].reduce<string[]>(
    (taken, colour) => (taken.some((other) => areAlike(colour, other)) ? taken : [...taken, colour]),
    [],
  );

/** By how far their shares of red, green and blue lie apart, as the eye weighs them. */
function areAlike(one: string, other: string): boolean {
  const [a, b] = [one, other].map((text) => readColour(text).rgb);
  return Math.hypot(1.4 * (a.r - b.r), 2 * (a.g - b.g), 1.7 * (a.b - b.b)) < 90;
}

/** For a series without a colour of its own. */
export const getSeriesColour = (position: number): string => {
  const theme = getThemeColours();
  return ReportPalette[position % 15] ?? theme[position % theme.length];
};
