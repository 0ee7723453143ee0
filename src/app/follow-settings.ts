import type { WindowWrapper } from '@library/foundation/device/window-wrapper';

/**
 * The service worker opens the application with the settings of the last visit, and tells when the deployment has
 * others since. These count at once, unless something would get lost: then from the next start on. Call it first of all.
 */
export function followSettings({ document, location, navigator }: WindowWrapper) {
  let hasBegun = false;
  document.addEventListener('input', () => (hasBegun = true), { capture: true, once: true });
  // A photo would come back to a page that is no more.
  document.addEventListener('click', ({ target }) => (hasBegun ||= isFileInput(target)), { capture: true });
  const news = new Promise((resolve) => {
    navigator.serviceWorker?.addEventListener('message', resolve, { once: true });
  });
  return (isWorking: () => boolean) => void news.then(() => hasBegun || isWorking() || location.reload());
}

const isFileInput = (target: EventTarget | null) =>
  target instanceof HTMLInputElement && target.type === 'file';
