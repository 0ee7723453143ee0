import { InjectionToken } from '@angular/core';
import type { LocationProviderType } from './location-provider-type';

export interface LocatedPosition {
  lat: number;
  lng: number;
  zoom: number;
}

export interface LocationProvider {
  readonly type: LocationProviderType;
  /** The device's position; fails with a translated message. */
  locate(): Promise<LocatedPosition>;
}

export const LocationProvider = new InjectionToken<LocationProvider>('LocationProvider');
