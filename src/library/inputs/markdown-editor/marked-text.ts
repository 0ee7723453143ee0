/** A text and what is selected in it; a caret is an empty selection. */
export interface MarkedText {
  text: string;
  start: number;
  end: number;
}

/** Puts a text where the selection begins; what is selected stays so. */
export function insert({ text, start, end }: MarkedText, added: string): MarkedText {
  return {
    text: text.slice(0, start) + added + text.slice(start),
    start: start + added.length,
    end: end + added.length,
  };
}

export function wrap({ text, start, end }: MarkedText, before: string, after: string): MarkedText {
  return {
    text: text.slice(0, start) + before + text.slice(start, end) + after + text.slice(end),
    start: start + before.length,
    end: end + before.length,
  };
}

/** Takes the markers away where they are already there, around the selection or inside it. */
export function toggle(marked: MarkedText, before: string, after: string): MarkedText {
  const { text, start, end } = marked;
  const [left, selected, right] = [text.slice(0, start), text.slice(start, end), text.slice(end)];
  const length = before.length + after.length;
  if (left.endsWith(before) && right.startsWith(after)) {
    return {
      text: left.slice(0, start - before.length) + selected + right.slice(after.length),
      start: start - before.length,
      end: end - before.length,
    };
  }
  if (selected.length >= length && selected.startsWith(before) && selected.endsWith(after)) {
    const inside = selected.slice(before.length, selected.length - after.length);
    return { text: left + inside + right, start, end: end - length };
  }
  return wrap(marked, before, after);
}

/** Makes a heading of the line where the selection begins, or with an empty prefix a line like any other. */
export function changeHeading({ text, start, end }: MarkedText, prefix: string): MarkedText {
  const lineStart = startOfLine(text, start);
  const line = text.slice(lineStart);
  const [marker = ''] = /^#+ /.exec(line) ?? [];
  const move = (position: number) => Math.max(lineStart, position - marker.length) + prefix.length;
  return {
    text: text.slice(0, lineStart) + prefix + line.slice(marker.length),
    start: move(start),
    end: move(end),
  };
}

/** After Enter or Tab: goes on with a list, ends it at an empty item, or moves an item in or out. */
export function continueLists(marked: MarkedText): MarkedText {
  return ['- ', '1. '].reduce(continueList, marked);
}

function continueList(marked: MarkedText, marker: string): MarkedText {
  const { text, start: caret } = marked;
  const lineStart = startOfLine(text, caret);
  if (!lineStart) return marked;
  const aboveStart = startOfLine(text, lineStart - 1);
  const [depth, item] = readItem(text.slice(aboveStart, lineStart - 1), marker);
  const [line] = text.slice(lineStart).split('\n', 1);

  if (item && !line.trim()) return replace(marked, lineStart, lineStart, '\t'.repeat(depth) + marker);
  if (item === '') {
    // The empty item ends, or moves out one level and takes the caret with it.
    return depth
      ? replace(marked, aboveStart, lineStart, '\t'.repeat(depth - 1) + marker)
      : replace(marked, aboveStart, lineStart - 1, '');
  }
  const [, tabbed] = readItem(text.slice(lineStart, caret), marker);
  return tabbed === '\t' ? replace(marked, lineStart, caret, '\t'.repeat(depth + 1) + marker) : marked;
}

/** The one replacement that makes the first text the second. */
export function findChange(before: string, after: string): { from: number; to: number; added: string } {
  const shorter = Math.min(before.length, after.length);
  let from = 0;
  while (from < shorter && before[from] === after[from]) from++;
  let rest = 0;
  while (rest < shorter - from && before.at(-1 - rest) === after.at(-1 - rest)) rest++;
  return { from, to: before.length - rest, added: after.slice(from, after.length - rest) };
}

/** How deep the item of a list stands, and its text; another line has none. */
function readItem(line: string, marker: string): [depth: number, text?: string] {
  const [tabs] = /^\t*/.exec(line)!;
  return line.startsWith(marker, tabs.length) ? [tabs.length, line.slice(tabs.length + marker.length)] : [0];
}

/** The caret lies behind the replaced part, and keeps its place in the text. */
function replace({ text, start, end }: MarkedText, from: number, to: number, added: string): MarkedText {
  const move = added.length - (to - from);
  return { text: text.slice(0, from) + added + text.slice(to), start: start + move, end: end + move };
}

const startOfLine = (text: string, position: number) => text.slice(0, position).lastIndexOf('\n') + 1;
