/*
 * Renders a label as an anchor bound to the Angular router. The static guard lets a registry test
 * a value before any instance exists, and the target falls back to `_self` when the value names
 * none.
 */
import { Component, input } from '@angular/core';
import { RouterLink } from '@angular/router';
import { DataDisplayRouterLinkValue } from '@library/data/display/data-display-value';
import { isDataDisplayRouterLinkValue } from '../values/value-guards';

@Component({
  selector: 'kn-data-display-router-link',
  imports: [RouterLink],
  template: `<a [routerLink]="data().routerLink" [target]="data().target ?? '_self'">{{ data().label }}</a>`,
  styleUrl: './data-display-value.css',
})
export class DataDisplayRouterLink {
  static readonly isDataAccepted = isDataDisplayRouterLinkValue;
  readonly data = input.required<DataDisplayRouterLinkValue>();
}
