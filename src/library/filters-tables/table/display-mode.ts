const breakpoints = { sm: 576, md: 768, lg: 992, xl: 1200, xxl: 1584 };
const sizes = Object.keys(breakpoints) as (keyof typeof breakpoints)[];

export type TableLayout = 'table' | 'list' | 'cards';

/** Classes on a table that lay it out otherwise, up to a width of the window where they name one. */
export const TableDisplayModes: readonly string[] = ['list', 'cards'].flatMap((layout) => [
  layout,
  ...sizes.map((size) => `${layout}-${size}`),
]);

/** What a table takes over from the classes of its container. */
export const TableStyleClasses: readonly string[] = [
  'accent',
  'small-message',
  'sticky',
  ...TableDisplayModes,
];

export function chooseLayout(classes: readonly string[], windowWidth: number): TableLayout {
  const mode = classes.find((name) => TableDisplayModes.includes(name)) ?? 'table';
  const [layout, size] = mode.split('-') as [TableLayout, keyof typeof breakpoints | undefined];
  return size && windowWidth > breakpoints[size] ? 'table' : layout;
}
