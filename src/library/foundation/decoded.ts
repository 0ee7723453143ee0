/** A part of an address in words. Texts such as "50%" are no percent-encoding, and stay. */
export function decoded(value: string): string {
  try {
    return decodeURIComponent(value);
  } catch {
    return value;
  }
}
