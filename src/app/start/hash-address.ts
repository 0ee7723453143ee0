/**
 * Where routes stand after "#", the address of a real path that brings somebody in (a link from an e-mail,
 * an identity provider on its way back), or nothing when the address is a route already: newsletters and gateways put a
 * query of their own before it. The application stands in the folder that the page names as its base.
 */
export function hashAddressOf({ pathname, search, hash }: Location, base: string): string | undefined {
  const folder = new URL(base).pathname;
  const path = pathname.slice(folder.length).replace(/^index\.html/, '');
  const isRoute = !path && /^#\/./.test(hash);
  return !isRoute && (path || search) ? `${folder}#/${path}${search}` : undefined;
}
