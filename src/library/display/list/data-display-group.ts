/*
 * Draws a box with an optional heading above a description list and hands the items on unchanged
 * to DataDisplayList. A missing or empty heading leaves out the whole header element, not just its
 * text.
 */
import { Component, input } from '@angular/core';
import { DataDisplayListItem } from '@library/data/display/data-display-value';
import { DataDisplayList } from './data-display-list';

export interface DataDisplayGroupData {
  heading?: string;
  items: DataDisplayListItem[];
}

/** A description list in a box, under its heading. */
@Component({
  selector: 'kn-data-display-group',
  imports: [DataDisplayList],
  template: `
    @if (group().heading; as heading) {
      <header class="kn-app-bar accent medium">
        <h2>{{ heading }}</h2>
      </header>
    }
    <kn-data-display-list class="group" [items]="group().items" />
  `,
  host: { class: 'kn-box flat' },
  styles: ':host { display: block; }',
})
export class DataDisplayGroup {
  readonly group = input.required<DataDisplayGroupData>();
}
