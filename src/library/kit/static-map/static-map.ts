import {
  Component,
  DestroyRef,
  ElementRef,
  afterNextRender,
  computed,
  inject,
  input,
  signal,
} from '@angular/core';
import { isPlaced } from '@sdk';
import { LocationProvider } from '@library/foundation/location/location-provider';

export interface MapMarker {
  lat?: number | null;
  lng?: number | null;
  zoom?: number | null;
}

/** What the maps service draws at most. */
const widest = 640;
const height = 280;
const closeUp = 15;
/** Each width is another picture to fetch: wait until resizing has come to rest. */
const rest = 2000;

/** A picture of a map with a marker, or of the user's region without one. */
@Component({
  selector: 'kn-map',
  template: `
    @if (url(); as url) {
      <img [src]="url" [alt]="place().join(', ')" [width]="width()" [height]="height" />
    }
  `,
  styles: `
    :host {
      display: block;
    }

    img {
      display: block;
      max-width: 100%;
      height: auto;
    }
  `,
})
export class StaticMap {
  readonly marker = input<MapMarker | null>();

  private readonly provider = inject(LocationProvider);

  protected readonly height = height;
  protected readonly width = signal(0);

  private readonly shown = computed(() => {
    const marker = this.marker();
    return isPlaced(marker) ? { lat: marker.lat, lng: marker.lng, zoom: marker.zoom ?? closeUp } : undefined;
  });
  private readonly view = computed(() => this.shown() ?? this.provider.regionGeoLocation);

  protected readonly place = computed(() => [this.view()?.lat ?? 0, this.view()?.lng ?? 0] as const);
  protected readonly url = computed(() => {
    const width = this.width();
    if (!width) return undefined;
    return this.provider.getMapUrl?.(...this.place(), this.shown(), this.view()?.zoom, { width, height });
  });

  constructor() {
    const host: HTMLElement = inject(ElementRef).nativeElement;
    let resizing: ReturnType<typeof setTimeout> | undefined;
    const measure = () => this.measure(host.clientWidth);
    const size = new ResizeObserver(() => {
      clearTimeout(resizing);
      if (this.width()) resizing = setTimeout(measure, rest);
      else measure();
    });
    afterNextRender(() => size.observe(host));
    inject(DestroyRef).onDestroy(() => {
      clearTimeout(resizing);
      size.disconnect();
    });
  }

  /** A hidden container keeps its picture; one with nothing but its borders grows with it. */
  private measure(width: number): void {
    if (width) this.width.set(width === 2 ? widest : Math.min(width, widest));
  }
}
