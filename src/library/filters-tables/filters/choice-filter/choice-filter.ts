/*
 * Edits a filter that holds a single option's identifier, and describes it as one chip for
 * display. Options come from the entry; a choice goes into the inherited value model, from which
 * the chip is computed again.
 */
import { Component, computed } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { Radio } from '@library/inputs/radio/radio';
import { Select } from '@library/inputs/select/select';
import { Icon } from '@library/kit/icon/icon';
import { ChipRow } from '../chip-row/chip-row';
import { FilterChip, FilterComponent } from '../filter-component';

/** Filters by one of a few options; the value is the option's identifier. */
@Component({
  selector: 'kn-filter-choice',
  imports: [ChipRow, Icon, Radio, Select, TranslatePipe],
  templateUrl: './choice-filter.html',
  styleUrl: './choice-filter.css',
})
export class ChoiceFilter extends FilterComponent<string> {
  /**
   * An identifier without a matching option is shown as it is: with the label State, the value x
   * gives "State: x". The chip has no rest, so taking it away unsets the filter.
   */
  readonly chips = computed((): FilterChip<string>[] => {
    const value = this.value();
    const option = this.options().find(({ identifier }) => identifier === value);
    return value ? [{ text: `${this.label()}: ${option?.name ?? value}` }] : [];
  });

  protected readonly options = computed(() => this.entry()?.options ?? []);
  protected readonly commonTK = CommonTK;
  protected readonly keys = SharedTermsTK;

  /**
   * Null means no choice and becomes undefined, the form in which a removed chip also leaves the
   * value.
   */
  protected choose(identifier: unknown): void {
    this.value.set((identifier as string | null) ?? undefined);
  }
}
