/** Its heading, else what opened it. */
export function nameOfDialog(dialog: Element, opener: Element | null): string | null {
  const heading = dialog.querySelector('h1, h2, h3')?.textContent.trim();
  return heading || opener?.ariaLabel || (opener?.matches('button, a') && opener.textContent.trim()) || null;
}
