// Text in single quotes is shown as it stands; a doubled quote is a quote, inside and outside of them.
const quoted = /(''|'(?:''|[^'])+(?:'|$))/;

/** Changes the letters of a date pattern, but not its quoted text. */
export function mapLetters(pattern: string, map: (unquoted: string) => string): string {
  return pattern
    .split(quoted)
    .map((piece, index) => (index % 2 ? piece : map(piece)))
    .join('');
}

/** The first place at which the letters match, outside of quoted text. */
export function searchLetters(pattern: string, letters: RegExp): number {
  const blanked = pattern.replace(new RegExp(quoted, 'g'), (text) => ' '.repeat(text.length));
  return blanked.search(letters);
}

export const hasLetter = (pattern: string, letters: RegExp) => searchLetters(pattern, letters) >= 0;

export const namesOffset = (pattern: string) => hasLetter(pattern, /[Xx]/);
