/*
 * Shows a website as a link, or as plain text when `displayAsLink` is explicitly false. The link
 * opens in the same tab unless the value names a target.
 */
import { Component, computed, input } from '@angular/core';
import { DataDisplayHrefValue } from '@library/data/display/data-display-value';
import { anchorAddress } from '../anchor-address';
import { isDataDisplayHrefValue } from '../values/value-guards';

@Component({
  selector: 'kn-data-display-href',
  template: `
    @let value = data();
    @if (value.displayAsLink ?? true) {
      <a [href]="address()" [target]="value.target ?? '_self'">{{ value.label }}</a>
    } @else {
      <span>{{ value.label }}</span>
    }
  `,
  styleUrl: './data-display-value.css',
})
export class DataDisplayHref {
  static readonly isDataAccepted = isDataDisplayHrefValue;
  readonly data = input.required<DataDisplayHrefValue>();
  /**
   * An address that begins with a host gets a scheme, so the link leaves the application.
   */
  protected readonly address = computed(() => anchorAddress(this.data().href));
}
