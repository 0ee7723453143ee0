import { InjectionToken } from '@angular/core';
import type { Address, DataSeed, GeoLocation } from '@sdk';
import type { LocationProviderType } from './location-provider-type';

export type LocatedPosition = Required<GeoLocation>;
export type Position = Pick<GeoLocation, 'lat' | 'lng'>;

/** Finds the device. With a maps service also addresses and pictures of maps. */
export interface LocationProvider {
  readonly type: LocationProviderType;
  /** The centre of the user's region. */
  readonly regionGeoLocation?: LocatedPosition;
  /** Fails with a translated message. */
  locate(): Promise<LocatedPosition>;
  /** Suggests places for a text. */
  search?(text: string): Promise<DataSeed[]>;
  findLocation?(address: string, region?: string): Promise<Address>;
  findAddress?(position: Partial<Position>): Promise<Address>;
  getMapUrl?(
    lat: number,
    lng: number,
    marker?: Position | null,
    zoom?: number,
    size?: { width: number; height: number },
  ): string;
}

export const LocationProvider = new InjectionToken<LocationProvider>('LocationProvider');
