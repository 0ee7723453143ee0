/*
 * Keeps the typed text as the control's value and hands each picked option on through
 * `valueChange`. `holdText()` ties field and control together; `pick()` then empties or keeps the
 * text, and leaves the field or asks for options anew.
 */
import { Component, booleanAttribute, input } from '@angular/core';
import { provideValueAccessor } from '@library/controls/kn-control-value-accessor';
import { Icon } from '@library/kit/icon/icon';
import { TranslatePipe } from '@ngx-translate/core';
import { SearchField } from '../search-field';
import { SearchLike } from '../search-like';

/** A search that hands on what is picked and keeps none of it: its value is the typed text. */
@Component({
  selector: 'kn-search-result',
  imports: [Icon, SearchField, TranslatePipe],
  templateUrl: '../autocomplete/autocomplete.html',
  providers: [provideValueAccessor(() => SearchResult)],
})
export class SearchResult extends SearchLike<unknown> {
  readonly blurOnSelect = input(false, { transform: booleanAttribute });
  readonly clearOnSelect = input(true, { transform: booleanAttribute });

  constructor() {
    super();
    this.holdText();
  }

  clear(): void {
    // `onlySelf` spares the parents only: `valueChanges` still fires, so the control's value
    // follows and the note goes.
    this.search.text.setValue('', { onlySelf: true });
  }

  protected delete(): void {
    this.clear();
    this.focus();
  }

  /** It stays there, and leads to nothing. */
  protected override get unpicked(): string | undefined {
    return this.search.isTyped ? this.search.text.value?.trim() : undefined;
  }

  override pick(option: unknown): void {
    const text = (!this.clearOnSelect() && this.search.text.value) || '';
    this.search.show(text);
    // The effect in `holdText()` shows a differing value again, so the control must not keep the
    // old text.
    if (!text) this.control.setValue('');
    if (this.blurOnSelect()) this.blur();
    else this.entered();
    // `entered()` runs first, so a new `searchChange` precedes the option.
    this.valueChange.emit(option);
  }

  protected override valueEmitPredicate(): boolean {
    return false;
  }
}
