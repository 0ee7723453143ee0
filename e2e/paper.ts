/*
 * Turns a PDF into sheets that a test can question. For each page pdf.js supplies the runs of text
 * and the drawing operations; boxOf works out where each run stands, and Sheet joins the texts and
 * has findSpoilt look for collisions. Texts are compared without white space on either side.
 */
import { OPS, getDocument } from 'pdfjs-dist/legacy/build/pdf.mjs';

/** A run of letters, and where it stands on its sheet. */
interface Word {
  text: string;
  left: number;
  right: number;
  bottom: number;
  top: number;
}

/** What a page of a PDF shows. */
export class Sheet {
  /** Without the gaps that some browsers leave within words; a picture stands for itself. */
  readonly text: string;
  /** What stands where something else does. */
  readonly spoilt: string[];

  constructor(words: Word[], pictures: number) {
    // Pictures are added after all the text, so they tell how many there are but not where they
    // stand.
    this.text = compact(words.map(({ text }) => text).join('')) + '🖼'.repeat(pictures);
    this.spoilt = findSpoilt(words);
  }

  says(text: string): boolean {
    return this.text.includes(compact(text));
  }
}

const compact = (text: string) => text.replace(/\s/g, '');

export async function readPaper(pdf: Uint8Array): Promise<Sheet[]> {
  // Hands over a copy, because pdf.js may transfer the buffer to its worker, which would leave the
  // caller's array empty.
  const paper = await getDocument({ data: new Uint8Array(pdf) }).promise;
  return Promise.all(
    Array.from({ length: paper.numPages }, async (_, index) => {
      const sheet = await paper.getPage(index + 1);
      const [{ items }, { fnArray }] = await Promise.all([sheet.getTextContent(), sheet.getOperatorList()]);
      const words = items.flatMap((item): Word[] => {
        // Marks of structure have no `str`, and blank runs would count as collisions.
        if (!('str' in item) || !item.str.trim()) return [];
        return [{ text: item.str, ...boxOf(item) }];
      });
      return new Sheet(words, fnArray.filter((operation) => operation === OPS.paintImageXObject).length);
    }),
  );
}

/** Names beside a chart stand upright. */
function boxOf({ transform, width, height }: { transform: number[]; width: number; height: number }) {
  const [alongX, alongY, upX, upY, x, y] = transform as [number, number, number, number, number, number];
  const [length, size] = [width / Math.hypot(alongX, alongY), height / Math.hypot(upX, upY)];
  // Width and height are in units of the page, so they were divided by the scale before the matrix
  // is applied. An upright run with the matrix [0, 10, -10, 0, 100, 200], width 50 and height 10
  // has length 5 and size 1, and reaches from (100, 200) to (90, 250). The smaller value of each
  // pair then becomes left or bottom.
  const [right, top] = [x + alongX * length + upX * size, y + alongY * length + upY * size];
  return {
    left: Math.min(x, right),
    right: Math.max(x, right),
    bottom: Math.min(y, top),
    top: Math.max(y, top),
  };
}

function findSpoilt(words: Word[]): string[] {
  return words.flatMap((word, index) =>
    words.slice(index + 1).flatMap((other) => {
      // Negative where the two stand apart. Neighbours may touch: it takes more than 1 unit across
      // and more than a third of the lower run's height, so over 3 for runs of 12 and 9.
      const width = Math.min(word.right, other.right) - Math.max(word.left, other.left);
      const height = Math.min(word.top, other.top) - Math.max(word.bottom, other.bottom);
      const lower = Math.min(word.top - word.bottom, other.top - other.bottom);
      return width > 1 && height > lower / 3 ? [`${word.text} / ${other.text}`] : [];
    }),
  );
}
