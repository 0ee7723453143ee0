/*
 * Draws one removable chip for each part that a filter reports. Pressing a chip's button hands
 * that chip's rest to the filter's value; without a rest the whole filter is unset. Nothing is
 * kept here, so the chips change only when the filter reports others.
 */
import { Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { Icon } from '@library/kit/icon/icon';
import type { ChippedFilter } from '../filter-component';

/** What a filter is set to, part by part. */
@Component({
  selector: 'kn-filter-chip-row',
  imports: [Icon, TranslatePipe],
  template: `
    @for (chip of filter().chips(); track $index) {
      <span class="kn-chip x-small">
        {{ chip.text }}
        @let name = keys.ActionRemove | translate;
        <button
          type="button"
          class="kn-action small"
          [title]="name"
          [attr.aria-label]="name + ' ' + chip.text"
          (click)="filter().value.set(chip.rest)"
        >
          <kn-icon class="small" name="delete" />
        </button>
      </span>
    }
  `,
  styles: `
    :host {
      display: var(--filter-display, flex);
      flex-wrap: var(--filter-display-wrap, nowrap);
      gap: 0.25rem;
    }
  `,
})
export class ChipRow<Value> {
  /**
   * Only chips() and value.set() are needed, so a plain object serves as well as a
   * FilterComponent.
   */
  readonly filter = input.required<ChippedFilter<Value>>();
  protected readonly keys = SharedTermsTK;
}
