import { DOCUMENT, Injector, inject } from '@angular/core';
import { DeviceService } from '@library/foundation/device/device-service';
import { WindowWrapper } from '@library/foundation/device/window-wrapper';
import { findOwnRoute, plainLinkOf } from '../markdown/own-route';
import { LocalFileViewer } from './local-file-viewer';

/**
 * Other sites and files open in a window of their own, wherever a link to them stands: in the place of the application
 * they would take a half-filled form away. For the root component.
 */
export function openLinksBeside(): void {
  const [device, window, injector] = [inject(DeviceService), inject(WindowWrapper), inject(Injector)];
  inject(DOCUMENT).addEventListener('click', (event) => {
    const link = plainLinkOf(event);
    if (!link || !/^(https?|blob):$/.test(link.protocol)) return;
    const isDownload = link.hasAttribute('download');
    if (link.protocol === 'blob:' && !isDownload) {
      event.preventDefault();
      return void injector.get(LocalFileViewer).show(link.href, link.textContent.trim());
    }
    const isBeside = (link.target && link.target !== '_self') || isDownload;
    const native = device.isNative() ? window.cordova?.InAppBrowser : undefined;
    if ((isBeside && !native) || findOwnRoute(event) !== undefined) return;
    event.preventDefault();
    if (native) native.open(link.href, '_system');
    else window.open(link.href, '_blank', 'noopener');
  });
}
