/** In milliseconds: what has not come by then is left out on paper. */
export const printPatience = 60_000;

/** Opens the browser's print dialog. Settles when the page is drawn on paper: some browsers go on before that. */
export async function printPage(window: Window, title: string): Promise<void> {
  const { document } = window;
  const former = document.title;
  let isPrinting = false;
  const begin = () => (isPrinting = true);
  const ended = new Promise<void>((resolve) =>
    window.addEventListener('afterprint', () => resolve(), { once: true }),
  );
  void ended.then(() => (isPrinting = false));
  window.addEventListener('beforeprint', begin, { once: true });
  document.title = title;
  try {
    window.print();
    // Lets the end be heard of, where it came while the dialog was open.
    await Promise.resolve();
    if (isPrinting) await ended;
  } finally {
    window.removeEventListener('beforeprint', begin);
    document.title = former;
  }
}
