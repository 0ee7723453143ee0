/*
 * Lets the user add texts freely, without options or a search. The field hands over the whole list
 * on each change, and the chips are made from the value that results.
 */
import { Component, computed } from '@angular/core';
import { Chips } from '@library/inputs/chips/chips';
import { ChipRow } from '../chip-row/chip-row';
import { FilterComponent, chipsOf, listOrNothing } from '../filter-component';

/** Filters by texts that the user adds. */
@Component({
  selector: 'kn-filter-text-array',
  imports: [ChipRow, Chips],
  template: `
    @if (isEdited()) {
      <kn-chips allowCustom [label]="label()" [value]="value()" (valueChange)="choose($event)" />
    } @else {
      <kn-filter-chip-row [filter]="this" />
    }
  `,
})
export class TextArrayFilter extends FilterComponent<string[]> {
  readonly chips = computed(() => chipsOf(this.value(), (text) => `${this.label()}: ${text}`));

  /**
   * The field deals in unknown items; the cast relies on it giving back texts.
   */
  protected choose(texts: readonly unknown[] | undefined): void {
    this.value.set(listOrNothing(texts as string[] | undefined));
  }
}
