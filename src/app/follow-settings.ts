import { SystemPrompts } from '@library/foundation/device/system-prompts';
import type { WindowWrapper } from '@library/foundation/device/window-wrapper';
import { take } from 'rxjs';

/**
 * The service worker opens the application with the settings of the last visit, and tells when the deployment has
 * others since. These count at once, unless something would get lost: then from the next start on. Call it first of all.
 */
export function followSettings({ document, location, navigator }: WindowWrapper) {
  let hasBegun = false;
  const begin = () => (hasBegun = true);
  document.addEventListener('input', begin, { capture: true, once: true });
  // A photo, say, would come back to a page that is no more.
  SystemPrompts.opened.pipe(take(1)).subscribe(begin);
  const news = new Promise((resolve) => {
    navigator.serviceWorker?.addEventListener('message', resolve, { once: true });
  });
  return (isWorking: () => boolean) => void news.then(() => hasBegun || isWorking() || location.reload());
}
