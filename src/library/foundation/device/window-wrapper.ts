import { isPlatformBrowser } from '@angular/common';
import { InjectionToken, PLATFORM_ID, inject } from '@angular/core';
import type { CapacitorGlobal } from '@capacitor/core';
import type { GoogleMapsApi } from '../location/google-maps';

/** The window of the web view, with what the native wrapper and the maps script put on it. */
export type WindowWrapper = Window &
  typeof globalThis & {
    Capacitor?: CapacitorGlobal;
    cordova?: { InAppBrowser?: { open(url: string, target: string): unknown } };
    google?: { maps?: GoogleMapsApi };
  };

export const WindowWrapper = new InjectionToken<WindowWrapper>('WindowWrapper', {
  factory: () => windowFactory(inject(PLATFORM_ID)),
});

export function windowFactory(platformId: object): WindowWrapper {
  if (isPlatformBrowser(platformId)) return window as WindowWrapper;
  return (globalThis as { window?: WindowWrapper }).window ?? ({} as WindowWrapper);
}
