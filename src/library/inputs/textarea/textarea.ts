import { Component, ElementRef, afterNextRender, viewChild } from '@angular/core';
import { ErrorLine } from '@library/controls/error/error-line';
import { provideValueAccessor } from '@library/controls/kn-control-value-accessor';
import { NativeControl } from '@library/controls/native-control';
import { Underline } from '@library/controls/underline/underline';
import { TextLike } from '../text-like';

/** Lines of text; the field is as high as they are. */
@Component({
  selector: 'kn-textarea',
  imports: [ErrorLine, NativeControl, Underline],
  templateUrl: './textarea.html',
  providers: [provideValueAccessor(() => Textarea)],
})
export class Textarea extends TextLike {
  private readonly element = viewChild.required<ElementRef<HTMLTextAreaElement>>('input');

  constructor() {
    super();
    // Enter belongs to the text, not to what is around it. A listener in the template would draw the form at each key.
    afterNextRender(() => this.input.addEventListener('keydown', (event) => event.stopPropagation()));
  }

  get input(): HTMLTextAreaElement {
    return this.element().nativeElement;
  }

  /** Puts a text where the cursor is, apart from the words around it. It is at the end until the user was there. */
  insert(text: string): void {
    const { value, selectionEnd: place } = this.input;
    const before = /\S$/.test(value.slice(0, place)) ? ' ' : '';
    const after = /^\S/.test(value.slice(place)) ? ' ' : '';
    this.input.setRangeText(before + text + after, place, place, 'end');
    this.control.markAsDirty();
    this.control.setValue(this.input.value);
  }

  get caretPosition(): number {
    return this.input.selectionStart;
  }
}
