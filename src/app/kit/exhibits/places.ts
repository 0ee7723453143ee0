/*
 * Puts an address field and a map input on view in several states. Typing in the first field
 * filters three fixed street names into its options, and a choice goes into a signal that the
 * template prints. One control whose validator fails for whatever value serves both wrong fields.
 */
import { Component, signal } from '@angular/core';
import { KnControl } from '@library/controls/kn-control';
import { provideDrawnMaps } from '@library/foundation/location/testing/drawn-maps';
import { AddressAutocomplete } from '@library/inputs/address-autocomplete/address-autocomplete';
import { MapInput } from '@library/inputs/map-input/map-input';

@Component({
  selector: 'kv-places-exhibit',
  imports: [AddressAutocomplete, MapInput],
  providers: [provideDrawnMaps()],
  template: `
    <h2>A line of an address</h2>
    <div class="columns">
      <kn-address-autocomplete
        label="Street"
        placeholder="Try a few letters"
        [options]="streets()"
        (searchChange)="search($event)"
        (selected)="chosen.set($event)"
      />
      <kn-address-autocomplete label="Wrong" [control]="wrong" />
      <kn-address-autocomplete label="Disabled" value="5 North Quay" disabled="true" />
      <kn-address-autocomplete class="floating" label="Floating" />
    </div>
    <output>{{ chosen() }}</output>
    <h2>A position on a map</h2>
    <kn-map-input [value]="{ lat: 12.5, lng: 30 }" />
    <kn-map-input [control]="wrong" />
    <kn-map-input disabled="true" [value]="{ lat: 12.5, lng: 30 }" />
  `,
  styleUrl: './exhibit.css',
})
export class PlacesExhibit {
  protected readonly streets = signal<string[]>([]);
  protected readonly chosen = signal<unknown>(undefined);
  protected readonly wrong = new KnControl(() => ({ message: 'This field is required' }));

  constructor() {
    // Sets the touched state before anybody has visited the fields that share this control.
    this.wrong.markAsTouched();
  }

  protected search(text = ''): void {
    const streets = ['Harbour Street', 'North Quay', 'Ropewalk'];
    // Both sides are lowered, so "QUAY" finds "North Quay". An empty text is part of each name and
    // gives all three.
    this.streets.set(streets.filter((street) => street.toLowerCase().includes(text.toLowerCase())));
  }
}
