import { loadMarkdownService } from '@library/kit/markdown/lazy-markdown-provider';
import { loadSanitizer } from '@library/kit/markdown/markdown-renderer';
import * as wayHome from './way-home';
import * as wayToForm from './way-to-form';

/** The way of most users. Markdown stays a script of its own, since a message before the sign-in may need it. */
const ways = {
  home: [...Object.values(wayHome), loadSanitizer, loadMarkdownService],
  form: Object.values(wayToForm),
};

/** Fetches the scripts of screens that are about to be opened, so that nobody waits for one after another. */
export async function loadAhead(screens: keyof typeof ways): Promise<void> {
  // What is missing is asked for again by the screen that needs it, which also tells when it fails.
  await Promise.allSettled(ways[screens].map((load) => load()));
}
