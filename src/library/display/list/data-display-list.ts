import { Component, ViewEncapsulation, computed, forwardRef, input } from '@angular/core';
import { DataDisplayListItem, DataDisplayValue } from '@library/data/display/data-display-value';
import { Help } from '@library/kit/help/help';
import { DataDisplay } from '../components/data-display';

/** Terms with their values. Classes on the element choose its layout. */
@Component({
  selector: 'kn-data-display-list',
  // The registry leads from there back to here.
  imports: [forwardRef(() => DataDisplay), Help],
  templateUrl: './data-display-list.html',
  styleUrl: './data-display-list.css',
  // Terms and values that others put inside look like its own.
  encapsulation: ViewEncapsulation.None,
})
export class DataDisplayList {
  readonly items = input<DataDisplayListItem[] | Record<string, DataDisplayValue> | null>();

  protected readonly rows = computed(() =>
    toItems(this.items() ?? []).map((item) => ({ ...item, values: [item.data].flat(1) })),
  );
}

function toItems(items: DataDisplayListItem[] | Record<string, DataDisplayValue>): DataDisplayListItem[] {
  return Array.isArray(items)
    ? items
    : Object.entries(items).map(([key, data]) => ({ term: toTerm(key), data }));
}

/** "_createdAt" reads "Created At". */
function toTerm(key: string): string {
  const words = key
    .replaceAll('_', '')
    .split(/(?=[A-Z])/)
    .join(' ');
  return words.charAt(0).toUpperCase() + words.slice(1);
}
