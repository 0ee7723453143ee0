/*
 * Turns the text of a field into search reports for the page. Each change of the value restarts a
 * timer, and when it runs out, or when the field gains focus, the text is weighed against the
 * minimum length and against what the page already knows. That last known search is shared by the
 * input and the output, so a report that the page binds straight back does not disturb what is
 * being typed.
 */
import {
  Component,
  DestroyRef,
  ElementRef,
  Input,
  afterNextRender,
  booleanAttribute,
  inject,
  input,
  output,
  viewChild,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { provideValueAccessor } from '@library/controls/kn-control-value-accessor';
import { NativeControl } from '@library/controls/native-control';
import { Underline } from '@library/controls/underline/underline';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { Icon } from '@library/kit/icon/icon';
import { ListBoxResults } from '@library/kit/list-box/list-box-results';
import { TextLike } from '../text-like';

/** What a list is searched for. It reports when the typing pauses, and null when nothing is to be searched for. */
@Component({
  selector: 'kn-search',
  imports: [Icon, ListBoxResults, NativeControl, TranslatePipe, Underline],
  templateUrl: './search.html',
  styles: `
    /* We have a button of our own. */
    ::-webkit-search-cancel-button {
      display: none;
    }
  `,
  providers: [provideValueAccessor(() => Search)],
})
export class Search extends TextLike {
  /** Milliseconds. */
  readonly debounce = input<number | null | undefined>(200);
  readonly autofocus = input(false, { transform: booleanAttribute });
  /** Shorter texts are not reported, and go when the field is left. */
  readonly minSearchLength = input<number | string | null>(0);
  readonly minSearchLengthMsg = input<string | null>();
  readonly minSearchClass = input<string>();

  readonly searchChange = output<string | null>();

  protected readonly keys = { ...SharedTermsTK, ...CommonTK };
  private readonly element = viewChild.required<NativeControl, ElementRef<HTMLElement>>(NativeControl, {
    read: ElementRef,
  });
  /**
   * What the page knows: the search it was last told or has itself set. Both directions compare
   * with it, so neither echoes the other.
   */
  private reported: string | null = null;
  private typing?: ReturnType<typeof setTimeout>;

  constructor() {
    super();
    // Without this a pending timer would still report after the field is gone.
    inject(DestroyRef).onDestroy(() => clearTimeout(this.typing));
    afterNextRender(() => {
      const { nativeElement } = this.element();
      nativeElement.addEventListener('focus', () => this.report());
      nativeElement.addEventListener('blur', () => {
        if (!this.isLongEnough(this.text)) this.clear();
      });
      if (this.autofocus()) this.focus();
    });
  }

  @Input()
  get search(): string | null {
    return this.reported;
  }
  set search(text: string | null | undefined) {
    const search = text ?? null;
    // The page takes over what it was told; the user may have typed on meanwhile.
    if (search === this.reported) return;
    // Set before the text, so that a report that follows from this write finds nothing new to
    // tell.
    this.reported = search;
    this.value = text ?? '';
  }

  clear(): void {
    if (!this.disabled) this.control.setValue('');
  }

  protected focus(): void {
    this.element().nativeElement.focus();
  }

  protected isLongEnough(text: string): boolean {
    // The minimum may be written as text in a template, so '3' counts as 3, and null as 0.
    return text.length >= Number(this.minSearchLength() ?? 0);
  }

  protected override onValueChanges(
    value: string | null | undefined,
    previousValue: string | undefined,
  ): void {
    super.onValueChanges(value, previousValue);
    clearTimeout(this.typing);
    // Null means a delay of 0, which still waits until the current task is done.
    this.typing = setTimeout(() => this.report(), this.debounce() ?? 0);
  }

  private get text(): string {
    return this.value ?? '';
  }

  private report(): void {
    const { text } = this;
    const isSearch = this.isLongEnough(text);
    // With a minimum of 3, going from 'abc' to 'ab' reports nothing and the page keeps 'abc'; only
    // the emptied field reports null.
    if (this.disabled || (text && !isSearch)) return;
    const search = isSearch ? text : null;
    // Typing 'abcd' and going back to 'abc' within the pause ends here, as does a focus without a
    // change.
    if (search === this.reported) return;
    // Stored first: a page that sets its search while it handles the event meets an equal one.
    this.reported = search;
    this.searchChange.emit(search);
  }
}
