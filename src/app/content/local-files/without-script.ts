/** Kinds of files that run no script, whoever opens them; the service worker has the same. */
const passive = /^(application|audio|font|image|text|video)\/(?!x?html|xml|xsl|unknown|octet-stream)[^+,]+$/i;

/** A local address belongs to the application: a document with a script could read the user's tokens. */
export const withoutScript = (file: Blob): Blob =>
  passive.test(file.type) ? file : file.slice(0, file.size, 'application/octet-stream');

/** Other kinds are for other applications. */
export const isShownHere = (type: string): boolean =>
  passive.test(type) && (type === 'application/pdf' || type.startsWith('image/'));
