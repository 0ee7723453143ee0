import { Component, computed, effect, output } from '@angular/core';
import { ErrorLine } from '@library/controls/error/error-line';
import { provideValueAccessor } from '@library/controls/kn-control-value-accessor';
import { NativeControl } from '@library/controls/native-control';
import { Underline } from '@library/controls/underline/underline';
import { ListBoxResults } from '@library/kit/list-box/list-box-results';
import { Progress } from '@library/kit/progress/progress';
import { SearchLike } from '../search-like';

/** A line of an address; places are suggested while it is typed, and what becomes of a picked one is the page's business. */
@Component({
  selector: 'kn-address-autocomplete',
  imports: [ErrorLine, ListBoxResults, NativeControl, Progress, Underline],
  templateUrl: './address-autocomplete.html',
  providers: [provideValueAccessor(() => AddressAutocomplete)],
})
export class AddressAutocomplete extends SearchLike<string> {
  readonly selected = output<unknown>();

  /** An empty line gets no list. */
  protected readonly shortestText = computed(() => Math.max(1, Number(this.minSearchLength()) || 0));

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

  override typed(text: string): void {
    if (this.focused()) this.ask(text);
  }

  override left(): void {
    super.left();
    this.control.markAsTouched();
  }
}
