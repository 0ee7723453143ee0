import DOMPurify from 'dompurify';

/** Takes out of HTML whatever could run, or reach beyond its place on the page. */
export function sanitizeHtml(html: string): string {
  return DOMPurify.sanitize(html, { ADD_ATTR: ['target'], FORBID_TAGS: ['style', 'form'] });
}
