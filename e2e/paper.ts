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
    this.text = compact(words.map(({ text }) => text).join('')) + '🖼'.repeat(pictures);
    this.spoilt = findSpoilt(words);
  }

  says(text: string): boolean {
    return this.text.includes(compact(text));
  }
}

const compact = (text: string) => text.replace(/\s/g, '');

export async function readPaper(pdf: Uint8Array): Promise<Sheet[]> {
  const paper = await getDocument({ data: new Uint8Array(pdf) }).promise;
  return Promise.all(
    Array.from({ length: paper.numPages }, async (_, index) => {
      const sheet = await paper.getPage(index + 1);
      const [{ items }, { fnArray }] = await Promise.all([sheet.getTextContent(), sheet.getOperatorList()]);
      const words = items.flatMap((item): Word[] => {
        if (!('str' in item) || !item.str.trim()) return [];
        const [left, bottom] = item.transform.slice(4) as [number, number];
        return [{ text: item.str, left, right: left + item.width, bottom, top: bottom + item.height }];
      });
      return new Sheet(words, fnArray.filter((operation) => operation === OPS.paintImageXObject).length);
    }),
  );
}

function findSpoilt(words: Word[]): string[] {
  return words.flatMap((word, index) =>
    words.slice(index + 1).flatMap((other) => {
      const width = Math.min(word.right, other.right) - Math.max(word.left, other.left);
      const height = Math.min(word.top, other.top) - Math.max(word.bottom, other.bottom);
      const lower = Math.min(word.top - word.bottom, other.top - other.bottom);
      return width > 1 && height > lower / 3 ? [`${word.text} / ${other.text}`] : [];
    }),
  );
}
