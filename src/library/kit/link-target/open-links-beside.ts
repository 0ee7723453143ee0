import { DOCUMENT, inject } from '@angular/core';
import { DeviceService } from '@library/foundation/device/device-service';
import { WindowWrapper } from '@library/foundation/device/window-wrapper';
import { findOwnRoute } from '../markdown/own-route';

/**
 * Other sites and files open in a window of their own, wherever a link to them stands: in the place of the application
 * they would take a half-filled form away. For the root component.
 */
export function openLinksBeside(): void {
  const [device, window] = [inject(DeviceService), inject(WindowWrapper)];
  inject(DOCUMENT).addEventListener('click', (event) => {
    const link = event.target instanceof Element && event.target.closest('a');
    const isPlain = !event.ctrlKey && !event.metaKey && !event.shiftKey && !event.altKey;
    if (!link || !isPlain || event.defaultPrevented || !/^(https?|blob):$/.test(link.protocol)) return;
    const isBeside = (link.target && link.target !== '_self') || link.hasAttribute('download');
    const native = device.isNative() ? window.cordova?.InAppBrowser : undefined;
    if ((isBeside && !native) || findOwnRoute(event) !== undefined) return;
    event.preventDefault();
    if (native) native.open(link.href, '_system');
    else window.open(link.href, '_blank', 'noopener');
  });
}
