import jsep from 'jsep';

export type ExpressionNode = jsep.Expression;

// The package's own additions to the language.
jsep.removeBinaryOp('??');
jsep.removeBinaryOp('**');

/** A quoted text, or a blank. */
const quotedOrBlank = /"(?:\\[^]|[^"\\])*"|'(?:\\[^]|[^'\\])*'|\s/g;

/** Reads the text of an expression into a tree; throws when the text is not valid. */
export function parseExpression(text: string): ExpressionNode {
  // Text copied from a letter or a page has blanks that are letters to the package.
  return jsep(text.replace(quotedOrBlank, (part) => (part.trim() ? part : ' ')));
}

const controlCharacters: Record<string, string> = { n: '\n', r: '\r', t: '\t', b: '\b', f: '\f', v: '\v' };

/** The text that a quoted literal stands for; the package itself reads no character codes. */
export function readTextLiteral(raw: string): string {
  return raw
    .slice(1, -1)
    .replace(/\\(x[\da-fA-F]{2}|u[\da-fA-F]{4}|[^])/g, (_, escape: string) =>
      escape.length > 1
        ? String.fromCharCode(parseInt(escape.slice(1), 16))
        : (controlCharacters[escape] ?? escape),
    );
}
