/** An image or a video as it stands in a text: !img[alternative text](source "title" width=50%). */
export interface WrittenAsset {
  start: number;
  end: number;
  alt: string;
  title: string;
  src: string;
  attributes: string;
}

/** Reads the text in one pass. A pattern would try each end with each beginning, and hold up the page for seconds. */
export function* findAssets(text: string, mark: string): Generator<WrittenAsset> {
  let start = text.indexOf(mark);
  while (start >= 0) {
    const head = start + mark.length;
    const opening = text[head] === '[' ? text.indexOf('](', head) + 1 : head;
    let end = head;
    if (text[opening] === '(' && opening >= head) {
      const content = readContent(text, opening + 1);
      // What is missing here, no later asset finds.
      if (!content) return;
      ({ end } = content);
      yield { start, alt: text.slice(head + 1, Math.max(head, opening - 1)), ...content };
    }
    start = text.indexOf(mark, end);
  }
}

/** Up to the closing bracket. A blank ends the source; a title ends with its quote and a blank. */
function readContent(text: string, start: number): Omit<WrittenAsset, 'start' | 'alt'> | undefined {
  const blank = /\s/g;
  blank.lastIndex = start;
  if (!blank.test(text)) return undefined;
  const src = text.slice(start, blank.lastIndex).trim();
  const quote = blank.lastIndex;
  const titleEnd = text[quote] === '"' ? text.indexOf('" ', quote + 1) : -1;
  const hasTitle = titleEnd >= 0 && text.includes(')', titleEnd);
  const rest = hasTitle ? titleEnd + 2 : quote;
  const closing = text.indexOf(')', rest);
  if (closing < 0) return undefined;
  const title = hasTitle ? text.slice(quote + 1, titleEnd) : '';
  return { src, title, attributes: text.slice(rest, closing), end: closing + 1 };
}
