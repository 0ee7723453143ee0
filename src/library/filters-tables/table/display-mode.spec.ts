/*
 * Checks that the first layout class wins, and that a size counts up to and including its width:
 * 768 px still gives cards, 769 px a table.
 */
import { chooseLayout } from './display-mode';

it.each([
  ['', 400, 'table'],
  ['accent list cards', 2000, 'list'],
  ['cards-md', 768, 'cards'],
  ['cards-md', 769, 'table'],
  ['list-xxl', 1584, 'list'],
])('lays out "%s" in a window of %i px as a %s', (classes, width, layout) => {
  expect(chooseLayout(classes.split(' '), width)).toBe(layout);
});
