/*
 * Keeps a marker, a map and its pin in step. Clicks, drags and changes of the zoom take one path:
 * the marker is stored with the map's zoom, drawn, and then reported. A marker set from outside is
 * drawn and panned to, but not reported. The maps library must be loaded before a wrapper is
 * built, or the constructor throws.
 */
import { GeoLocation, isPlaced } from '@sdk';
import { Subject } from 'rxjs';
import { PatternUtil } from '../records/pattern-util';
import { roundCoordinate } from './default-location-provider';
import type { GoogleLocationProvider } from './google-location-provider';
import type { GoogleMap, GoogleMarker, PositionEvent } from './google-maps';

/** An interactive map with one marker, which the user sets by a click or by dragging it. */
export class GoogleMapWrapper {
  /** Gives a copy of the marker each time that the user changes it. */
  readonly markerChange = new Subject<GeoLocation>();

  private readonly map: GoogleMap;
  private readonly pin: GoogleMarker;
  private readonly patternUtil = new PatternUtil();

  constructor(
    provider: GoogleLocationProvider,
    element: HTMLElement,
    private marker?: GeoLocation | null,
  ) {
    const maps = provider.maps;
    if (!maps) throw new Error('GoogleMapWrapper: the maps library is not loaded');
    const region = provider.regionGeoLocation;
    const start = isPlaced(marker) ? marker : region;
    maps.visualRefresh = true;
    this.map = new maps.Map(element, {
      center: { lat: start.lat, lng: start.lng },
      zoom: start.zoom ?? region.zoom,
      mapTypeId: 'roadmap',
      disableDoubleClickZoom: true,
      draggableCursor: 'crosshair',
      streetViewControl: false,
      scaleControl: true,
    });
    this.pin = new maps.Marker({ map: this.map, draggable: true });
    // Comes before the listeners, so drawing the first marker reports nothing.
    this.synchronise(true);

    const place = ({ latLng }: PositionEvent) => {
      if (latLng) this.change({ lat: roundCoordinate(latLng.lat()), lng: roundCoordinate(latLng.lng()) });
    };
    this.map.addListener('click', place);
    this.pin.addListener('dragend', place);
    this.map.addListener('zoom_changed', () => {
      // Drawing a marker sets the zoom and so can end up here again. The marker holds that zoom by
      // then, and the comparison stops the round.
      if (isPlaced(this.marker) && this.marker.zoom !== this.map.getZoom()) this.change(this.marker);
    });
  }

  setMarker(marker?: GeoLocation | null): void {
    if (this.patternUtil.isEqual(marker, this.marker)) return;
    this.marker = marker;
    this.synchronise(true);
  }

  getMarkerLocation(): GeoLocation {
    // Without a marker this gives 0, 0, which isPlaced takes for no place.
    return { lat: 0, lng: 0, ...this.marker };
  }

  private change(marker: GeoLocation): void {
    this.marker = { ...marker, zoom: this.map.getZoom() };
    // The user has just pointed at the place, so the map stays where it is.
    this.synchronise(false);
    this.markerChange.next({ ...this.marker });
  }

  private synchronise(pans: boolean): void {
    const position = isPlaced(this.marker) ? { lat: this.marker.lat, lng: this.marker.lng } : null;
    this.pin.setPosition(position);
    // Without a zoom, or with 0, the map keeps the one it has.
    if (this.marker?.zoom) this.map.setZoom(this.marker.zoom);
    if (position && pans) this.map.panTo(position);
  }
}
