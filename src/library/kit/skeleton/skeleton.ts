/*
 * Draws four placeholder rows from fixed data, two of them with a mark, and keeps them from screen
 * readers.
 */
import { Component } from '@angular/core';

/** Stands in for a list card whose content is still loading. */
@Component({
  selector: 'kn-skeleton',
  template: `
    @for (row of rows; track $index) {
      <div class="row">
        <i [style.width]="row.width"></i>
        @if (row.mark) {
          <b></b>
        }
      </div>
    }
  `,
  styleUrl: './skeleton.css',
  host: { 'aria-hidden': 'true' },
})
export class Skeleton {
  /**
   * Nothing changes this list, so the template can track its rows by index.
   */
  protected readonly rows = [
    { width: '20%', mark: true },
    { width: '53%', mark: false },
    { width: '13%', mark: false },
    { width: '13%', mark: true },
  ];
}
