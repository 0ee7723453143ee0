import DOMPurify from 'dompurify';

const options = {
  ADD_ATTR: ['target'],
  // An id could take the place of one of ours, such as an icon's; a field, or a link in the looks of a button, would
  // pass for ours.
  // A relation could hand our window to the page behind a link.
  FORBID_ATTR: ['id', 'name', 'class', 'rel'],
  FORBID_TAGS: ['style', 'form', 'input', 'button', 'select', 'textarea'],
};

// A long text may hold a hundred pictures.
DOMPurify.addHook('afterSanitizeAttributes', (element) => {
  if (element.localName === 'img') element.setAttribute('loading', 'lazy');
  if (element.matches('ul, ol')) element.setAttribute('dir', 'auto');
  // By a name, a link could lead a window of ours elsewhere.
  const target = element.getAttribute('target');
  if (target && target !== '_self') element.setAttribute('target', '_blank');
  // Only plain links are looked after by the page: a drawing's, a map's or one to a file would take its place.
  const isPlain = element instanceof HTMLAnchorElement && !element.hasAttribute('download');
  if (element.matches('a, area') && !isPlain) element.setAttribute('target', '_blank');
  if (element instanceof MathMLElement) element.removeAttribute('href');
});

/** Takes out of HTML whatever could run, or reach beyond its place on the page. */
export function sanitizeHtml(html: string): string {
  return DOMPurify.sanitize(html, options);
}
