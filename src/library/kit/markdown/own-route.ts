/**
 * Where e-mails, other systems and identity providers bring people in. With routes after "#" these alone are ours of all
 * paths beside the start page: the service worker goes by them, too.
 */
export const waysIn = /^(index\.html|e|login|identity-authorize|complete-registration|password-change)(\/|$)/;

/** The link that a plain click is on. */
export function plainLinkOf(event: MouseEvent): HTMLAnchorElement | undefined {
  const link = event.target instanceof Element && event.target.closest('a');
  const isPlain =
    !event.defaultPrevented && !event.ctrlKey && !event.metaKey && !event.shiftKey && !event.altKey;
  return link && isPlain ? link : undefined;
}

/**
 * The route that a click leads to, when it is a plain one on a link to a page of this application. It is empty for a
 * place on the same page: texts have none.
 */
export function findOwnRoute(event: MouseEvent): string | undefined {
  const link = plainLinkOf(event);
  if (!link || (link.target && link.target !== '_self')) return undefined;
  if (/^#(?!\/)/.test(link.getAttribute('href') ?? '')) return '';
  const base = new URL('.', document.baseURI).href;
  // The platform, or the build, may have files at the same place.
  if (!link.href.startsWith(base) || /\.\w+$/.test(link.pathname)) return undefined;
  const route = link.href.slice(base.length);
  if (isNeighbour(link, route)) return undefined;
  return /^#(?!\/)/.test(route) ? '' : route.replace(/^(#?\/)?/, '/');
}

/** Whoever writes out an address with its host may mean another site there, which only its path can tell. */
function isNeighbour(link: HTMLAnchorElement, route: string): boolean {
  const [path] = route.split(/[?#]/);
  const isWrittenOut = /^\s*(https?:)?\/\//i.test(link.getAttribute('href') ?? '');
  const areHashed = location.hash.startsWith('#/');
  return areHashed && isWrittenOut && !!path && !waysIn.test(path);
}
