const startsWithHost = /^[\p{L}\p{N}_-]+(\.[\p{L}\p{N}_-]+)+(?=[:/?#]|$)/u;

/** Websites are often stored without a scheme, and would lead to a page of the application itself. */
export function anchorAddress(href: string): string {
  const address = href.trim();
  return startsWithHost.test(address) ? `http://${address}` : address;
}

const harmfulSchemes = ['javascript:', 'data:', 'vbscript:'];

/** Would run what somebody else has written, in the page of whoever follows it. */
export function isHarmfulAddress(address: string): boolean {
  return URL.canParse(address) && harmfulSchemes.includes(new URL(address).protocol);
}
