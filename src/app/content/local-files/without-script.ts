/** Kinds of files that run no script, whoever opens them; the service worker has the same. */
const passive = /^(application|audio|font|image|text|video)\/(?!x?html|xml|xsl|unknown|octet-stream)[^+,]+$/i;

/** A local address belongs to the application: a document with a script could read the user's tokens. */
export const withoutScript = (file: Blob): Blob =>
  passive.test(file.type) ? file : file.slice(0, file.size, 'application/octet-stream');

/** What every browser draws. Other kinds are for other applications, also drawings of buildings and scans. */
export const isShownHere = (type: string): boolean =>
  /^(application\/pdf|image\/(avif|bmp|gif|jpe?g|png|webp)(;.*)?)$/i.test(type);
