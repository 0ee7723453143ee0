/*
 * Shows a location as a marker on a Google map and emits the marker's changes as `valueChange`.
 * The map is built once the component has rendered and the location provider is ready; from then
 * on an effect carries the control's value to the marker. If the provider fails, its message is
 * laid over the frame and building can be tried again.
 */
import {
  Component,
  DestroyRef,
  ElementRef,
  afterNextRender,
  effect,
  inject,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { GeoLocation, ensureError } from '@sdk';
import { KnControlValueAccessor, provideValueAccessor } from '@library/controls/kn-control-value-accessor';
import { askAgain } from '@library/foundation/device/ask-again';
import { GoogleLocationProvider } from '@library/foundation/location/google-location-provider';
import { GoogleMapWrapper } from '@library/foundation/location/google-map-wrapper';
import { LocationProvider } from '@library/foundation/location/location-provider';

/** A map on which a click sets the marker. */
@Component({
  selector: 'kn-google-map',
  template: `
    <div #frame class="frame"></div>
    @if (failure(); as failure) {
      <p>{{ failure.message }}</p>
    }
  `,
  styles: `
    :host {
      display: block;
      position: relative;
      max-width: 640px;
      margin-inline: auto;
    }

    .frame {
      height: 280px;
    }

    :host(.disabled) .frame {
      filter: grayscale(1);
      opacity: 0.5;
      pointer-events: none;
    }

    p {
      position: absolute;
      inset: 1rem;
    }
  `,
  host: { '[class.disabled]': 'disabled' },
  providers: [provideValueAccessor(() => GoogleMap)],
})
export class GoogleMap extends KnControlValueAccessor<GeoLocation> {
  override readonly valueChange = output<GeoLocation | undefined>();

  protected readonly failure = signal<Error | undefined>(undefined);

  private readonly provider = inject(LocationProvider);
  private readonly destroyRef = inject(DestroyRef);
  private readonly frame = viewChild.required<ElementRef<HTMLElement>>('frame');
  /**
   * Stays undefined until building succeeds; as a signal, it wakes the effect that sets the
   * marker.
   */
  private readonly map = signal<GoogleMapWrapper | undefined>(undefined);

  constructor() {
    super();
    // The map needs the real `#frame` element, which doesn't exist yet while the constructor runs.
    afterNextRender(() => void this.build());
    askAgain(this.failure, () => void this.build());
    // Without a map nothing happens. Setting `map` runs this again, so a value that arrived during
    // loading is still shown.
    effect(() => this.map()?.setMarker(this.value));
  }

  private async build(): Promise<void> {
    const { provider } = this;
    // `GoogleMapWrapper` is built on this kind of provider. With another one the frame stays empty
    // and no message appears on the page, only the warning in the console.
    if (!(provider instanceof GoogleLocationProvider)) {
      console.warn('KnGoogleMapComponent - locationProvider is not of type GoogleLocationProvider');
      return;
    }
    try {
      await provider.ready();
    } catch (error) {
      this.failure.set(ensureError(error));
      return;
    }
    // The component may have been destroyed during the wait; going on would build a map and
    // subscribe for a view that is gone.
    if (this.destroyRef.destroyed) return;
    // Cleared only now, so an earlier message stays visible until a new attempt has succeeded.
    this.failure.set(undefined);
    const map = new GoogleMapWrapper(provider, this.frame().nativeElement, this.value);
    const changes = map.markerChange.subscribe((marker) => this.valueChange.emit(marker));
    this.destroyRef.onDestroy(() => changes.unsubscribe());
    this.map.set(map);
  }
}
