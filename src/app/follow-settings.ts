import type { WindowWrapper } from '@library/foundation/device/window-wrapper';

/**
 * The service worker opens the application with the settings of the last visit, and tells when the deployment has
 * others since. These count at once, unless somebody has typed: then from the next start on. Call it first of all.
 */
export function followSettings({ document, location, navigator }: WindowWrapper) {
  let hasTyped = false;
  document.addEventListener('input', () => (hasTyped = true), { capture: true, once: true });
  const news = new Promise((resolve) => {
    navigator.serviceWorker?.addEventListener('message', resolve, { once: true });
  });
  return (isEdited: () => boolean) => void news.then(() => hasTyped || isEdited() || location.reload());
}
