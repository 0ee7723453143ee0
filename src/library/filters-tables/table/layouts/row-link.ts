import { Component, input } from '@angular/core';
import { DataDisplayComponentRegistry } from '@library/display/components/data-display-component-registry';
import type { TableRow } from '../table-row';
import { RowLinkDisplayRegistry } from './row-link-display-registry';

/** Opens its row for the keyboard and readers of the screen; a row that only acts has no address. */
@Component({
  // eslint-disable-next-line @angular-eslint/component-selector -- a link that the browser knows
  selector: 'a[knRowLink]',
  template: '<ng-content />',
  styleUrl: './row-link.css',
  providers: [{ provide: DataDisplayComponentRegistry, useExisting: RowLinkDisplayRegistry }],
  host: {
    class: 'row-link',
    '[attr.href]': 'row().memoize.href',
    '[attr.role]': 'row().memoize.href ? null : "button"',
    '[attr.tabindex]': 'row().memoize.href ? null : 0',
  },
})
export class RowLink {
  readonly row = input.required<TableRow>({ alias: 'knRowLink' });
}
