import { Component, ElementRef, computed, inject, input } from '@angular/core';
import { ErrorLine } from '@library/controls/error/error-line';
import { provideValueAccessor } from '@library/controls/kn-control-value-accessor';
import { NativeControl } from '@library/controls/native-control';
import { Underline } from '@library/controls/underline/underline';
import { TextLike } from '../text-like';

/** One line of text. */
@Component({
  selector: 'kn-text',
  imports: [ErrorLine, NativeControl, Underline],
  templateUrl: './text.html',
  providers: [provideValueAccessor(() => Text)],
})
export class Text extends TextLike {
  /** Chooses the keyboard of a phone; the form of the text is the validators' business. */
  protected readonly type: string = 'text';
  /** Asks a phone for other keys than those of the type. */
  readonly inputmode = input<string | undefined>();
  /** Phones begin with a capital letter, and make a known word of what is none. */
  protected readonly isNoWord = computed(
    () => this.inputmode() === 'email' || this.autocomplete() === 'username',
  );

  constructor() {
    super();
    // The keyboards of phones put a blank behind what they complete: no part of an address, nor of what a rule refuses.
    inject<ElementRef<HTMLElement>>(ElementRef).nativeElement.addEventListener('change', () => {
      const { control, value } = this;
      const isStray = this.inputmode() === 'email' || control.invalid;
      if (isStray && value && value !== value.trim()) control.setValue(value.trim());
    });
  }
}
