/** In milliseconds: a double click asks twice for the same file. */
const haste = 1000;

let latest = { name: '', at: -Infinity };

/** Hands a file to the browser, which asks or puts it with the user's downloads. */
export function saveFile(name: string, url: string): void {
  const at = performance.now();
  if (name === latest.name && at - latest.at < haste) return;
  latest = { name, at };
  const link = document.createElement('a');
  Object.assign(link, { href: url, download: name });
  link.click();
  // The browser has taken it by then; an address that is none of a blob stays as it is.
  setTimeout(() => URL.revokeObjectURL(url), 60_000);
}
