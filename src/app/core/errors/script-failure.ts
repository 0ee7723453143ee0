/** What the engines of Chromium and Firefox, and that of Safari, say when a script did not arrive. */
const messages = /dynamically imported module|importing a module script failed/i;

/** Whether a screen is missing because its script could not be loaded. */
export function isScriptFailure(error: unknown): boolean {
  return error instanceof TypeError && messages.test(error.message);
}
