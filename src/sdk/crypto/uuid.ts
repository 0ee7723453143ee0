/**
 * Makes random identifiers and checks texts for their form, in either letter case.
 */
const uuidPattern = /^[\da-f]{8}-[\da-f]{4}-[\da-f]{4}-[\da-f]{4}-[\da-f]{12}$/i;

export function generateUUID(): string {
  return crypto.randomUUID();
}

export function isUUID(text: string): boolean {
  return uuidPattern.test(text);
}
