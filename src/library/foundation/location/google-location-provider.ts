/*
 * Extends the plain device location with address search, geocoding and map images from Google
 * Maps. The library is loaded as a script on construction, and `search` and `geocode` wait for
 * `ready` before they touch it. All callers share one loading promise, which is cleared on failure
 * so that a later call can start again. Failures of the library reach the caller as a `KnError`
 * with a translated message, while `getMapUrl` only builds a text and needs no library.
 */
import type { TranslateService } from '@ngx-translate/core';
import type { Address, DataSeed } from '@sdk';
import { KnError } from '@sdk';
import type { Observable } from 'rxjs';
import { NEVER, filter, firstValueFrom, fromEvent, interval, map, merge, startWith, timeout } from 'rxjs';
import type { WindowWrapper } from '../device/window-wrapper';
import { CommonTK } from '../dictionaries/common';
import type { ContextProvider } from '../expressions/context-provider';
import { DefaultLocationProvider, roundCoordinate } from './default-location-provider';
import { toAddress } from './google-address';
import type { GeocoderResult, GoogleMapsApi } from './google-maps';
import type { LocatedPosition, Position } from './location-provider';
import { LocationProviderType } from './location-provider-type';

const regions = {
  AU: { lat: -25.2744, lng: 133.7751, zoom: 3 },
  NZ: { lat: -40.9006, lng: 174.886, zoom: 3 },
};

/** Added to both sides of a region's centre; the maps library cuts the result to the globe. */
const searchMargin = 34218;
/**
 * Both are in milliseconds: the page is checked ten times a second, for at most 15 seconds.
 */
const pollInterval = 100;
const loadTimeout = 15_000;

/** Adds the maps service's search, addresses and maps. */
export class GoogleLocationProvider extends DefaultLocationProvider {
  override readonly type = LocationProviderType.Google;
  private readonly unavailable: string;
  private loading?: Promise<true>;

  constructor(
    translate: TranslateService,
    window: WindowWrapper,
    private readonly apiKey: string | null | undefined,
    private readonly contextProvider: ContextProvider,
    private readonly baseUrl = 'https://maps.googleapis.com/maps/api',
  ) {
    super(translate, window);
    this.unavailable = translate.instant(CommonTK.DetectLocationErrorPositionUnavailable);
    // Loading starts early so that the first search need not wait for all of it. The catch keeps a
    // failure here from becoming an unhandled rejection; whoever calls `ready` later gets a new
    // attempt.
    this.ready().catch((error) => console.warn('GoogleLocationProvider.ready:', error));
  }

  get maps(): GoogleMapsApi | undefined {
    // Read anew on each access, because the library puts itself on the window only once its script
    // has run.
    return this.window.google?.maps;
  }

  get regionGeoLocation(): LocatedPosition {
    // Any region but NZ, also a missing one, falls back to Australia.
    const { region } = this.contextProvider.get();
    return region === 'NZ' ? regions.NZ : regions.AU;
  }

  /** Resolves when the maps library can be used; after a failure the next call tries again. */
  ready(): Promise<true> {
    // Calls made while the script is loading get the same promise, and after success it stays, so
    // the library is loaded once.
    return (this.loading ??= this.load().catch((error) => {
      this.loading = undefined;
      throw error;
    }));
  }

  async search(text: string): Promise<DataSeed[]> {
    // A blank text is answered without waiting for the library.
    if (!text.trim()) return [];
    await this.ready();
    const { maps } = this;
    // The library may have been put on the page by another script without its `places` part; then
    // nothing is found, but nothing fails.
    if (!maps?.places) return [];
    const { lat, lng } = this.regionGeoLocation;
    const bounds = new maps.LatLngBounds(
      { lat: lat - searchMargin, lng: lng - searchMargin },
      { lat: lat + searchMargin, lng: lng + searchMargin },
    );
    return new Promise((resolve, reject) =>
      new maps.places.AutocompleteService().getQueryPredictions({ input: text, bounds }, (places, status) => {
        // Finding nothing is an answer, not a failure: `places` may then be null and becomes an
        // empty list.
        if (!['OK', 'ZERO_RESULTS'].includes(status)) return reject(new KnError(this.unavailable));
        resolve((places ?? []).map((place) => ({ _id: place.place_id ?? '', _display: place.description })));
      }),
    );
  }

  async findLocation(address: string, region?: string): Promise<Address> {
    // Looks up twice: the text gives coordinates, and these, rounded to five decimals, give the
    // address. The stored address therefore belongs to the stored point and not to the words
    // typed.
    const [result] = await this.geocode({ address, region });
    if (!result) throw new KnError(this.unavailable);
    const { location } = result.geometry;
    return this.findAddress({ lat: roundCoordinate(location.lat()), lng: roundCoordinate(location.lng()) });
  }

  async findAddress({ lat = 0, lng = 0 }: Partial<Position>): Promise<Address> {
    const [result] = await this.geocode({ location: { lat, lng } });
    // The coordinates asked for are returned even if no address is known there. A missing one
    // counts as 0.
    return { ...(result && toAddress(result)), lat, lng };
  }

  getMapUrl(
    lat: number,
    lng: number,
    marker?: Position | null,
    zoom = 3,
    size?: { width: number; height: number },
  ): string {
    // For lat 1, lng 2 and a size of 300 by 200 the query ends in
    // `center=1,2&scale=1&zoom=3&size=300x200`.
    const query = [`key=${this.apiKey}`, `center=${lat},${lng}`, 'scale=1', `zoom=${zoom}`];
    if (size) query.push(`size=${size.width}x${size.height}`);
    if (marker) query.push(`markers=${marker.lat},${marker.lng}`);
    return `${this.baseUrl}/staticmap?${query.join('&')}`;
  }

  private async geocode(request: Record<string, unknown>): Promise<GeocoderResult[]> {
    // Stands outside the `try` since its error is already a `KnError`. Once it resolves,
    // `Geocoder` exists, which is what the `!` below relies on.
    await this.ready();
    try {
      return (await new this.maps!.Geocoder().geocode(request)).results;
    } catch {
      throw new KnError(this.unavailable);
    }
  }

  private async load(): Promise<true> {
    // The library's object exists before its classes do.
    const loaded = interval(pollInterval).pipe(
      startWith(0),
      filter(() => !!this.maps?.Geocoder),
    );
    try {
      // Whichever comes first decides: the library is there, the script fails, or the time is up.
      // `addScript` runs while the arguments are built, before the first check, so it has to look
      // for an existing library itself.
      await firstValueFrom(merge(loaded, this.addScript()).pipe(timeout(loadTimeout)));
      return true;
    } catch {
      throw new KnError(this.unavailable);
    }
  }

  /** Adds the library to the page, unless it is there or on its way; tells nothing but its failure. */
  private addScript(): Observable<never> {
    const { document } = this.window;
    const isPresent = [...document.scripts].some(({ src }) => src.startsWith(this.baseUrl));
    // With `NEVER` the outcome rests on the polling alone. Without a key and without a library on
    // the page, loading thus fails after the 15 seconds.
    if (!this.apiKey || isPresent || this.maps) return NEVER;
    const script = document.createElement('script');
    // The library insists on calling something back.
    const query = `key=${encodeURIComponent(this.apiKey)}&callback=Function.prototype&libraries=places`;
    script.src = `${this.baseUrl}/js?${query}`;
    document.head.append(script);
    return fromEvent(script, 'error').pipe(
      map((event) => {
        // Left in the page, the failed script would count as present at the next attempt, and no
        // new one would be added.
        script.remove();
        // Thrown inside `map`, the event becomes the error of the stream and ends the wait in
        // `load` at once.
        throw event;
      }),
    );
  }
}
