/** People and text programs write minus signs of their own, and part thousands by blanks. */
const plain = (text: string) =>
  text
    .trim()
    .replace(/^[−–]/, '-')
    .replace(/(?<=\d)[\s']+(?=\d{3}(\D|$))/g, '');

/**
 * The digits and the point of a number that was written in the manner of any of our languages; nothing for a text that
 * is none, or that could be two.
 */
export function readNumberText(text: string, language: string): string | undefined {
  const written = plain(text);
  if (!/^-?([.,]?\d)+[.,]?$/.test(written)) return undefined;
  const [first, ...others] = written.match(/[.,]/g) ?? [];
  if (!first) return written;
  if (!others.length)
    return isThousands(written, language) ? written.replace(',', '') : written.replace(',', '.');
  const last = others.at(-1)!;
  const decimals = last === first ? '' : `(\\${last}\\d*)?`;
  const isGrouped = new RegExp(`^-?[1-9]\\d{0,2}(\\${first}\\d{3})+${decimals}$`).test(written);
  return isGrouped ? written.replaceAll(first, '').replace(',', '.') : undefined;
}

/** English alone parts thousands by a comma; elsewhere it stands before the decimals. */
export const isThousands = (text: string, language: string): boolean =>
  language.startsWith('en') && /^-?[1-9]\d{0,2},\d{3}$/.test(text);

/** Numbers keep 15 digits for certain; the others would change without a word. */
export const isExact = (text: string): boolean => text.replace(/^[-0.]+|[.]|0+$/g, '').length <= 15;
