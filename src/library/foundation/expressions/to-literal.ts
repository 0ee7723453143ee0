const escapes: Record<string, string> = {
  '\n': '\\n',
  '\r': '\\r',
  '\u2028': '\\u2028',
  '\u2029': '\\u2029',
};

/** Writes a text as a literal of the expression language that reads back as exactly that text. */
export function toLiteral(text: string): string {
  const escaped = text.replace(
    /[\\'\n\r\u2028\u2029]/g,
    (character) => escapes[character] ?? `\\${character}`,
  );
  return `'${escaped}'`;
}
