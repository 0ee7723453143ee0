/*
 * Holds a geographical position as a form value and keeps two things beside it: whether the
 * injected provider is Google's, and whether the map is still locked. The lock is separate from
 * the value, so opening or closing it changes nothing in the form. A new position, or none, goes
 * into the control through write.
 */
import { Component, booleanAttribute, inject, input, output, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { GeoLocation } from '@sdk';
import { ErrorLine } from '@library/controls/error/error-line';
import { KnControlValueAccessor, provideValueAccessor } from '@library/controls/kn-control-value-accessor';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { Icon } from '@library/kit/icon/icon';
import { LocationProvider } from '@library/foundation/location/location-provider';
import { LocationProviderType } from '@library/foundation/location/location-provider-type';
import { StaticMap } from '@library/kit/static-map/static-map';
import { GoogleMap } from './google-map';

/** A position on a map: a picture until it is unlocked. Without a maps service there is nothing to see. */
@Component({
  selector: 'kn-map-input',
  imports: [ErrorLine, GoogleMap, Icon, StaticMap, TranslatePipe],
  templateUrl: './map-input.html',
  styles: `
    :host {
      display: block;
    }

    kn-map {
      max-width: 640px;
      margin-inline: auto;
    }

    .actions {
      display: flex;
      flex-wrap: wrap;
      justify-content: center;
      gap: 0.25rem;
    }
  `,
  host: { '[class.disabled]': 'disabled' },
  providers: [provideValueAccessor(() => MapInput)],
})
export class MapInput extends KnControlValueAccessor<GeoLocation> {
  readonly disableClear = input(false, { transform: booleanAttribute });
  override readonly valueChange = output<GeoLocation | undefined>();

  /**
   * Read once at creation; a provider's type is not followed afterwards.
   */
  protected readonly hasMaps = inject(LocationProvider).type === LocationProviderType.Google;
  protected readonly locked = signal(true);
  protected readonly keys = SharedTermsTK;

  /**
   * Without a position the control gets null, not undefined. The marks come before setValue, so
   * whoever listens to the value already finds the control dirty and touched.
   */
  protected write(position?: GeoLocation): void {
    this.control.markAsDirty();
    this.control.markAsTouched();
    this.control.setValue(position ?? null);
  }
}
