import { Component, computed, output } from '@angular/core';
import { provideValueAccessor } from '@library/controls/kn-control-value-accessor';
import { SearchField } from '../search-field';
import { SearchLike } from '../search-like';

/** A line of an address; places are suggested while it is typed, and what becomes of a picked one is the page's business. */
@Component({
  selector: 'kn-address-autocomplete',
  imports: [SearchField],
  templateUrl: './address-autocomplete.html',
  providers: [provideValueAccessor(() => AddressAutocomplete)],
})
export class AddressAutocomplete extends SearchLike<string> {
  readonly selected = output<unknown>();

  /** An empty line gets no list. */
  override readonly shortestText = computed(() => Math.max(1, Number(this.minSearchLength()) || 0));

  constructor() {
    super();
    this.holdText();
  }

  override entered(): void {
    // What stands there needs no list, unless its search has failed.
    if (this.disabled || (this.value && !this.failure())) return;
    this.forgetOptions();
    this.ask(this.value);
  }

  override pick(option: unknown): void {
    this.selected.emit(option);
  }
}
