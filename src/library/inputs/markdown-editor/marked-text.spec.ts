/*
 * Checks the pure text functions without a browser field. A pattern such as "a |word| b" is read
 * into text and selection, changed, and written back, so each row compares text and caret
 * together.
 */
import { MarkedText, changeHeading, continueLists, insert, toggle } from './marked-text';

/** "|" stands at both ends of the selection, or once for a caret. */
function read(pattern: string): MarkedText {
  // "a|b" splits in two, and "b" is then the text behind the caret; only a third part, even an
  // empty one, makes it a selection.
  const [before, selected = '', after] = pattern.split('|');
  const isCaret = after === undefined;
  return {
    text: before + selected + (after ?? ''),
    start: before.length,
    end: before.length + (isCaret ? 0 : selected.length),
  };
}

function write({ text, start, end }: MarkedText): string {
  const selected = start === end ? '|' : `|${text.slice(start, end)}|`;
  return text.slice(0, start) + selected + text.slice(end);
}

const bold = (marked: MarkedText) => toggle(marked, '**', '**');
const italic = (marked: MarkedText) => toggle(marked, '*', '*');
const quote = (marked: MarkedText) => toggle(marked, '>', '');
const heading = (prefix: string) => (marked: MarkedText) => changeHeading(marked, prefix);
/**
 * Puts the key in first and then continues the list, the same order as in the editor.
 */
const press = (key: string) => (marked: MarkedText) => continueLists(insert(marked, key));
const enter = press('\n');
const tab = press('\t');

// In "#|# a" the caret stands inside the old marker and is moved behind the new one. A lone
// selected "*" is too short to be both markers, so it gets wrapped.
it.each<[string, (marked: MarkedText) => MarkedText, string]>([
  ['|', bold, '**|**'],
  ['**|**', bold, '|'],
  ['a |word| b', bold, 'a **|word|** b'],
  ['a **|word|** b', bold, 'a |word| b'],
  ['|**word**|', bold, '|word|'],
  ['|*|', italic, '*|*|*'],
  ['>|a', quote, '|a'],
  ['a\n|b', quote, 'a\n>|b'],
  ['# a|b', heading('## '), '## a|b'],
  ['a\n## |b|', heading(''), 'a\n|b|'],
  ['#|# a', heading('### '), '### |a'],
  ['C# |a', heading('# '), '# C# |a'],
  ['\n|', heading('# '), '\n# |'],
  ['- a|', enter, '- a\n- |'],
  ['1. a|', enter, '1. a\n1. |'],
  ['\t- a|\nb', enter, '\t- a\n\t- |\nb'],
  ['- a\n- |', enter, '- a\n\n|'],
  ['- a\n\t- |', enter, '- a\n- |'],
  ['- a|b', enter, '- a\n|b'],
  ['a|', enter, 'a\n|'],
  ['- a\n- |', tab, '- a\n\t- |'],
  ['- a\n\t- |', tab, '- a\n\t- |'],
  ['- a\n|', tab, '- a\n- \t|'],
  ['- |', tab, '- \t|'],
])('%j becomes by %o %j', (before, change, after) => {
  expect(write(change(read(before)))).toBe(after);
});
