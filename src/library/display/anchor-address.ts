const startsWithHost = /^[\p{L}\p{N}_-]+(\.[\p{L}\p{N}_-]+)+(?=[:/?#]|$)/u;

/** Websites are often stored without a scheme, and would lead to a page of the application itself. */
export function anchorAddress(href: string): string {
  const address = href.trim();
  return startsWithHost.test(address) ? `http://${address}` : address;
}
