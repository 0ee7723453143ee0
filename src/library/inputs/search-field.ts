/*
 * Draws the text field that the searching inputs have in common, with its list, progress and
 * error. The input that uses it passes itself in as the owner, and gets back the native element
 * and the progress bar through two getters. Both rest on required view queries, so they throw
 * until this view has been created.
 */
import { Component, ElementRef, input, viewChild } from '@angular/core';
import { ErrorLine } from '@library/controls/error/error-line';
import { SaidByField } from '@library/controls/error/said-by-field';
import { NativeControl } from '@library/controls/native-control';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { Underline } from '@library/controls/underline/underline';
import { ListBoxResults } from '@library/kit/list-box/list-box-results';
import { Progress } from '@library/kit/progress/progress';
import { TranslatePipe } from '@ngx-translate/core';
import type { SearchLike } from './search-like';
import { unknownCategory } from './text-like';

/** The text field of an input that searches, with its list, progress and error; its content lies over its end. */
@Component({
  selector: 'kn-search-field',
  imports: [ErrorLine, ListBoxResults, NativeControl, Progress, SaidByField, TranslatePipe, Underline],
  templateUrl: './search-field.html',
  styles: ':host { display: block }',
  host: { class: 'kn-input-field' },
})
export class SearchField {
  readonly owner = input.required<SearchLike<unknown>>();
  readonly placeholder = input<string | null>();
  /** What the list stands under, in place of the field. */
  readonly container = input<HTMLElement>();

  protected readonly autocomplete = unknownCategory();
  protected readonly keys = SharedTermsTK;
  /**
   * Finds the directive but reads the element that it stands on; without read the query would give
   * the directive itself.
   */
  private readonly field = viewChild.required<NativeControl, ElementRef<HTMLInputElement>>(NativeControl, {
    read: ElementRef,
  });
  private readonly bar = viewChild.required(Progress);

  /**
   * For work on the native field, such as focusing it, once the view is there.
   */
  get element(): HTMLInputElement {
    return this.field().nativeElement;
  }

  get progress(): Progress {
    return this.bar();
  }
}
