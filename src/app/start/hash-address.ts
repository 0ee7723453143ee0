/**
 * Where routes stand after "#", the address of a real path that brings somebody in (a link from an e-mail,
 * an identity provider on its way back), or nothing when the address is a route already. The application stands in
 * the folder that the page names as its base.
 */
export function hashAddressOf({ pathname, search }: Location, base: string): string | undefined {
  const folder = new URL(base).pathname;
  const path = pathname.slice(folder.length).replace(/^index\.html/, '');
  return path || search ? `${folder}#/${path}${search}` : undefined;
}
