import { Component, computed } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { FieldType } from '@sdk';
import { SmartFormsTK } from '@library/foundation/dictionaries/smart-forms';
import { DataDisplayList } from '@library/display/list/data-display-list';
import { FieldDisplay } from './field-display';

const positionParts = [
  { key: 'lat', label: SmartFormsTK.GeoLocationInputFieldLatitudeLabel },
  { key: 'lng', label: SmartFormsTK.GeoLocationInputFieldLongitudeLabel },
  { key: 'zoom', label: SmartFormsTK.GeoLocationInputFieldZoomLabel },
];
const addressParts = [
  { key: 'address1', label: SmartFormsTK.AddressInputFieldLineOneLabel },
  { key: 'address2', label: SmartFormsTK.AddressInputFieldLineTwoLabel },
  { key: 'suburb', label: SmartFormsTK.AddressInputFieldSuburbLabel },
  { key: 'city', label: SmartFormsTK.AddressInputFieldCityLabel },
  { key: 'state', label: SmartFormsTK.AddressInputFieldStateLabel },
  { key: 'postcode', label: SmartFormsTK.AddressInputFieldPostcodeLabel },
  { key: 'country', label: SmartFormsTK.AddressInputFieldCountryLabel },
  ...positionParts,
];

/** A place in all its parts, also those that are not known. */
@Component({
  selector: 'kn-address-display, kn-geo-location-display',
  imports: [DataDisplayList, TranslatePipe],
  template: `
    @if (parts(); as parts) {
      <kn-data-display-list class="large">
        @for (part of parts; track part.key) {
          <dt>{{ part.label | translate }}:</dt>
          <dd>{{ content()?.[part.key] }}</dd>
        }
      </kn-data-display-list>
    }
  `,
})
export class PlaceDisplay extends FieldDisplay<Record<string, unknown>> {
  protected readonly parts = computed(() => {
    if (this.field()?.type === FieldType.GeoLocation) return positionParts;
    return this.content() ? addressParts : undefined;
  });
}
