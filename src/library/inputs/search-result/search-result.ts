import { Component, booleanAttribute, input } from '@angular/core';
import { ErrorLine } from '@library/controls/error/error-line';
import { provideValueAccessor } from '@library/controls/kn-control-value-accessor';
import { NativeControl } from '@library/controls/native-control';
import { Underline } from '@library/controls/underline/underline';
import { Icon } from '@library/kit/icon/icon';
import { ListBoxResults } from '@library/kit/list-box/list-box-results';
import { Progress } from '@library/kit/progress/progress';
import { TranslatePipe } from '@ngx-translate/core';
import { SearchLike } from '../search-like';

/** A search that hands on what is picked and keeps none of it: its value is the typed text. */
@Component({
  selector: 'kn-search-result',
  imports: [ErrorLine, Icon, ListBoxResults, NativeControl, Progress, TranslatePipe, Underline],
  templateUrl: '../autocomplete/autocomplete.html',
  providers: [provideValueAccessor(() => SearchResult)],
})
export class SearchResult extends SearchLike<unknown> {
  readonly blurOnSelect = input(false, { transform: booleanAttribute });
  readonly clearOnSelect = input(true, { transform: booleanAttribute });

  constructor() {
    super();
    this.control = this.search.text;
  }

  override entered(): void {
    if (this.disabled) return;
    this.forgetOptions();
    this.ask(this.search.text.value);
  }

  override typed(text: string): void {
    if (this.focused()) this.ask(text);
  }

  clear(): void {
    this.search.text.setValue('', { onlySelf: true });
  }

  protected delete(): void {
    this.clear();
    this.focus();
  }

  protected pick(option: unknown): void {
    if (this.clearOnSelect()) this.search.show('');
    if (this.blurOnSelect()) this.blur();
    else this.entered();
    this.valueChange.emit(option);
  }

  protected override valueEmitPredicate(): boolean {
    return false;
  }
}
