/*
 * Shows a place either as its label with a button that opens the map viewer, or directly as a map.
 * An empty label counts as none and so leads to the map.
 */
import { Component, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { DataDisplayMapMarkerValue } from '@library/data/display/data-display-value';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { Icon } from '@library/kit/icon/icon';
import { LocationProvider } from '@library/foundation/location/location-provider';
import { MapViewerLink } from '@library/kit/modal/map-viewer-modal/map-viewer-link';
import { StaticMap } from '@library/kit/static-map/static-map';
import { isDataDisplayMapMarkerValue } from '../values/value-guards';

/** A labelled place leads to its map; one without a label is the map. */
@Component({
  selector: 'kn-data-display-map-marker',
  imports: [Icon, MapViewerLink, StaticMap, TranslatePipe],
  template: `
    @let value = data();
    @if (value.label) {
      <span>{{ value.label }}</span>
      @if (hasMaps) {
        <button
          type="button"
          class="kn-action small"
          mapViewerLink
          [geoLocation]="value.marker"
          [title]="keys.ActionView | translate"
        >
          <kn-icon name="address" />
        </button>
      }
    } @else {
      <kn-map [marker]="value.marker" />
    }
  `,
  styleUrl: './data-display-value.css',
})
export class DataDisplayMapMarker {
  /**
   * The guard from `value-guards` doubles as the test by which this component is chosen.
   */
  static readonly isDataAccepted = isDataDisplayMapMarkerValue;
  readonly data = input.required<DataDisplayMapMarkerValue>();

  protected readonly keys = SharedTermsTK;
  /**
   * Looks only at whether the provider has `getMapUrl`, without calling it. This is settled once
   * when the component is created, and without it a labelled place is shown as text with no
   * button.
   */
  protected readonly hasMaps = !!inject(LocationProvider).getMapUrl;
}
