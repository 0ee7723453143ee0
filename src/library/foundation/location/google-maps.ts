import { InjectionToken, PLATFORM_ID, inject } from '@angular/core';
import { windowFactory } from '../device/window-wrapper';

/** What we use of the maps service's library. */
export interface GoogleMapsApi {
  visualRefresh?: boolean;
}

export const GoogleMaps = new InjectionToken<GoogleMapsApi | undefined>('GoogleMaps', {
  factory: () => googleMapsFactory(inject(PLATFORM_ID)),
});

export const googleMapsFactory = (platformId: object): GoogleMapsApi | undefined =>
  windowFactory(platformId).google?.maps;
