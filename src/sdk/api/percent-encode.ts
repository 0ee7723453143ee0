/** `encodeURIComponent` refuses half a surrogate pair, which a cut text can end in. */
export function percentEncode(text: string): string {
  return encodeURIComponent(text.replace(/\p{Surrogate}/gu, '\uFFFD'));
}
