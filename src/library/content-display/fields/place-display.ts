/*
 * Shows places as pairs of a label and a value: an address with its text parts followed by its
 * position, a geo location with the position alone. Both components draw the same template, which
 * reads `parts` and `textOf` from whichever class it belongs to, so a rename in one class has to
 * be made in the template and the other class too.
 */
import { Component, computed } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { isGeoLocation, isPlaced } from '@sdk';
import { SmartFormsTK } from '@library/foundation/dictionaries/smart-forms';
import { plainText } from '@library/foundation/number-text';
import { DataDisplayList } from '@library/display/list/data-display-list';
import { FieldDisplay } from './field-display';

/**
 * The keys are read from the stored place and also track the rows; the order here is the order on
 * the screen.
 */
const positionParts = [
  { key: 'lat', label: SmartFormsTK.GeoLocationInputFieldLatitudeLabel },
  { key: 'lng', label: SmartFormsTK.GeoLocationInputFieldLongitudeLabel },
  { key: 'zoom', label: SmartFormsTK.GeoLocationInputFieldZoomLabel },
];
const textParts = [
  { key: 'address1', label: SmartFormsTK.AddressInputFieldLineOneLabel },
  { key: 'address2', label: SmartFormsTK.AddressInputFieldLineTwoLabel },
  { key: 'suburb', label: SmartFormsTK.AddressInputFieldSuburbLabel },
  { key: 'city', label: SmartFormsTK.AddressInputFieldCityLabel },
  { key: 'state', label: SmartFormsTK.AddressInputFieldStateLabel },
  { key: 'postcode', label: SmartFormsTK.AddressInputFieldPostcodeLabel },
  { key: 'country', label: SmartFormsTK.AddressInputFieldCountryLabel },
];
/** None of a cleared one. */
const positionPartsOf = (place: unknown) => (isGeoLocation(place) && !isPlaced(place) ? [] : positionParts);

const imports = [DataDisplayList, TranslatePipe];
const template = `
  @if (parts().length) {
    <kn-data-display-list class="large">
      @for (part of parts(); track part.key) {
        <dt>{{ part.label | translate }}:</dt>
        <dd>{{ textOf(content()?.[part.key]) }}</dd>
      }
    </kn-data-display-list>
  }
`;

/** In all its parts, also those that are not known. */
@Component({ selector: 'kn-address-display', imports, template })
export class AddressDisplay extends FieldDisplay<Record<string, unknown>> {
  protected readonly parts = computed(() => {
    const address = this.content();
    // An address gives its seven text parts even where they are empty, and three more unless its
    // position has been cleared. Without an address the whole list is left out.
    return address ? [...textParts, ...positionPartsOf(address)] : [];
  });
  /**
   * A template reaches only members of its class, hence the imported function is held here.
   */
  protected readonly textOf = plainText;
}

@Component({ selector: 'kn-geo-location-display', imports, template })
export class GeoLocationDisplay extends FieldDisplay<Record<string, unknown>> {
  protected readonly parts = computed(() => positionPartsOf(this.content()));
  protected readonly textOf = plainText;
}
