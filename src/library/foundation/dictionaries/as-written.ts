/**
 * What people have written, for places that read Markdown or HTML: it shows as the plain text that it is, and no link or
 * picture in it passes for ours.
 */
export const asWritten = (text: string) =>
  text.replace(/[^\p{L}\p{M}\p{N}\s]/gu, (sign) => `&#${sign.codePointAt(0)};`);
