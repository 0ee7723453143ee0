/*
 * Describes the part of the maps library that the application calls, and fetches that library from
 * the window. The interfaces only give types to objects that the library's script creates, so the
 * lookup gives undefined until the script has run.
 */
import { InjectionToken, PLATFORM_ID, inject } from '@angular/core';
import { windowFactory } from '../device/window-wrapper';
import type { Position } from './location-provider';

/** What we use of the maps service's library. */
export interface GoogleMapsApi {
  visualRefresh?: boolean;
  Map: new (element: HTMLElement, options: Record<string, unknown>) => GoogleMap;
  Marker: new (options: { map: GoogleMap; draggable: boolean }) => GoogleMarker;
  Geocoder: new () => {
    geocode(request: Record<string, unknown>): Promise<{ results: GeocoderResult[] }>;
  };
  LatLngBounds: new (southWest: Position, northEast: Position) => object;
  places: {
    AutocompleteService: new () => {
      getQueryPredictions(
        request: { input: string; bounds: object },
        callback: (predictions: PlacePrediction[] | null, status: string) => void,
      ): void;
    };
  };
}

export interface GoogleMap {
  addListener(event: 'click', listener: (event: PositionEvent) => void): void;
  addListener(event: 'zoom_changed', listener: () => void): void;
  getZoom(): number | undefined;
  setZoom(zoom: number): void;
  panTo(position: Position): void;
}

export interface PositionEvent {
  /**
   * Null where the event has no position; the wrapper then leaves its marker alone.
   */
  latLng: { lat(): number; lng(): number } | null;
}

export interface GoogleMarker {
  addListener(event: 'dragend', listener: (event: PositionEvent) => void): void;
  /**
   * Null takes the pin off the map.
   */
  setPosition(position: Position | null): void;
}

export interface GeocoderResult {
  formatted_address: string;
  address_components: { long_name: string; short_name: string; types: string[] }[];
  geometry: { location: { lat(): number; lng(): number } };
}

interface PlacePrediction {
  description: string;
  /**
   * Missing for suggestions that are mere texts to search for.
   */
  place_id?: string;
}

export const GoogleMaps = new InjectionToken<GoogleMapsApi | undefined>('GoogleMaps', {
  // Runs at the first injection and the result is kept, so a library that loads later doesn't show
  // through this token.
  factory: () => googleMapsFactory(inject(PLATFORM_ID)),
});

/**
 * Looks at the window anew on each call.
 */
export const googleMapsFactory = (platformId: object): GoogleMapsApi | undefined =>
  windowFactory(platformId).google?.maps;
