/*
 * Provides a location provider whose maps, suggestions and addresses are made up on the spot,
 * without the network. It inherits from the real provider and overrides what would ask the
 * service, so the real map wrapper runs on top of it: clicks on a grey element become positions,
 * and changes of the zoom go back to the wrapper's listener.
 */
import { Provider, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { Address, DataSeed } from '@sdk';
import { WindowWrapper } from '../../device/window-wrapper';
import { GoogleLocationProvider } from '../google-location-provider';
import { GoogleMapsApi } from '../google-maps';
import { LocationProvider, Position } from '../location-provider';

type Listener = (event?: object) => void;

/** A grey area. A click sets the marker: ten pixels are a degree. */
class DrawnMap {
  private zoom = 3;
  private readonly zoomListeners: Listener[] = [];

  constructor(private readonly element: HTMLElement) {
    element.style.background = 'lightgrey';
  }

  addListener(event: string, listener: Listener): void {
    // Every other event is taken for a click. A click 120 pixels from the left and 45 from the top
    // gives latitude 4.5 and longitude 12.
    if (event === 'zoom_changed') this.zoomListeners.push(listener);
    else
      this.element.addEventListener('click', ({ offsetX, offsetY }) =>
        listener({ latLng: { lat: () => offsetY / 10, lng: () => offsetX / 10 } }),
      );
  }

  getZoom = () => this.zoom;

  setZoom(zoom: number): void {
    this.zoom = zoom;
    // Called even if the zoom is the same; the wrapper compares it with its marker's and so
    // doesn't go round in circles.
    this.zoomListeners.forEach((listener) => listener());
  }

  /**
   * Writes the position as text, in place of moving anything.
   */
  panTo = ({ lat, lng }: Position) => (this.element.textContent = `${lat}, ${lng}`);
}

class Unused {}

const maps = {
  Map: DrawnMap,
  Marker: class {
    /**
     * The pin can't be dragged or seen, so its listener is never called.
     */
    addListener = () => undefined;
    setPosition = () => undefined;
  },
  Geocoder: Unused,
} as unknown as GoogleMapsApi;

/** Stands in for the maps service, which needs a key. It knows one address. */
class DrawnLocationProvider extends GoogleLocationProvider {
  /**
   * There at once, so a map can be opened without waiting for a script.
   */
  override get maps(): GoogleMapsApi {
    return maps;
  }

  override async search(text: string): Promise<DataSeed[]> {
    return text ? [{ _id: 'quay', _display: `${text}, 5 North Quay, Oslo` }] : [];
  }

  override findLocation(_address: string): Promise<Address> {
    // Whatever the address, the place is the same.
    return this.findAddress({ lat: 59.9, lng: 10.7 });
  }

  override async findAddress({ lat = 0, lng = 0 }: Partial<Position>): Promise<Address> {
    // The address is fixed, but the position is the one asked for, with 0 for a missing part.
    return { formattedAddress: '5 North Quay, Oslo', address1: '5 North Quay', city: 'Oslo', lat, lng };
  }

  override getMapUrl(lat: number, lng: number, _marker?: Position | null, zoom?: number): string {
    const picture = `<svg xmlns="http://www.w3.org/2000/svg" width="640" height="280"><rect width="100%" height="100%" fill="lightgrey"/><text x="20" y="40">${lat}, ${lng} at ${zoom}</text></svg>`;
    // Encoded, as the markup has quotes, spaces and signs that a URL can't hold as they are.
    return `data:image/svg+xml,${encodeURIComponent(picture)}`;
  }
}

export const provideDrawnMaps = (): Provider => ({
  provide: LocationProvider,
  // A factory runs where inject is allowed. There is no key, and the context names no region.
  useFactory: () =>
    new DrawnLocationProvider(inject(TranslateService), inject(WindowWrapper), null, { get: () => ({}) }),
});
