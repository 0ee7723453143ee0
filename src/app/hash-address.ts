/**
 * Where routes stand after "#", the address of a real path that brings somebody in (a link from an e-mail,
 * an identity provider on its way back), or nothing when the address is a route already.
 */
export function hashAddressOf({ pathname, search }: Location): string | undefined {
  const path = pathname.replace(/^\/(index\.html)?/, '');
  return path || search ? `/#/${path}${search}` : undefined;
}
