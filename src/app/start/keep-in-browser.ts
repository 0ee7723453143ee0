import { isDevMode } from '@angular/core';
import type { WindowWrapper } from '@library/foundation/device/window-wrapper';

/** Lets a service worker keep the application for starts without a network. The native wrapper has its own copy. */
export async function keepInBrowser({ Capacitor, navigator }: WindowWrapper): Promise<void> {
  if (isDevMode() || Capacitor?.isNativePlatform() || !navigator.serviceWorker) return;
  try {
    await navigator.serviceWorker.register('service-worker.js');
  } catch (error) {
    console.warn('keepInBrowser: the application cannot start without a network', error);
  }
}
