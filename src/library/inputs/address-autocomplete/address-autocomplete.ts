import { Component, computed, effect, output } from '@angular/core';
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
    this.subscriptions.add(
      this.search.text.valueChanges.subscribe((text) => {
        this.control.markAsDirty();
        this.control.setValue(text);
      }),
    );
    effect(() => {
      const text = this.value ?? '';
      if (text !== this.search.text.value) this.search.show(text);
    });
  }

  override entered(): void {
    if (this.disabled || this.value) return;
    this.forgetOptions();
    this.ask('');
  }

  override pick(option: unknown): void {
    this.selected.emit(option);
  }

  override left(): void {
    super.left();
    this.control.markAsTouched();
  }
}
