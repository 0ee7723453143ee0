import { Component, computed } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { SmartFormsTK } from '@library/foundation/dictionaries/smart-forms';
import { plainText } from '@library/foundation/number-text';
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

const imports = [DataDisplayList, TranslatePipe];
const template = `
  @if (parts(); as parts) {
    <kn-data-display-list class="large">
      @for (part of parts; track part.key) {
        <dt>{{ part.label | translate }}:</dt>
        <dd>{{ textOf(content()?.[part.key]) }}</dd>
      }
    </kn-data-display-list>
  }
`;

/** In all its parts, also those that are not known. */
@Component({ selector: 'kn-address-display', imports, template })
export class AddressDisplay extends FieldDisplay<Record<string, unknown>> {
  protected readonly parts = computed(() => (this.content() ? addressParts : undefined));
  protected readonly textOf = plainText;
}

@Component({ selector: 'kn-geo-location-display', imports, template })
export class GeoLocationDisplay extends FieldDisplay<Record<string, unknown>> {
  protected readonly parts = computed(() => positionParts);
  protected readonly textOf = plainText;
}
