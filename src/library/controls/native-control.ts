import { Directive, effect, ElementRef, inject, input, signal } from '@angular/core';
import { KnControl } from './kn-control';

/**
 * Binds a text field or a check box of the page to a control in both directions. Event listeners of a template
 * have every component around them drawn anew, a whole form at each key; this one leaves that to the control's
 * signal.
 */
@Directive({ selector: 'input[knControl], textarea[knControl]' })
export class NativeControl {
  readonly control = input.required<KnControl>({ alias: 'knControl' });

  readonly focused = signal(false);

  constructor() {
    const element = inject<ElementRef<HTMLInputElement>>(ElementRef).nativeElement;
    const isBox = element.type === 'checkbox';
    element.addEventListener('input', () => {
      this.control().markAsDirty();
      this.control().setValue(isBox ? element.checked : element.value);
    });
    element.addEventListener('focus', () => this.focused.set(true));
    element.addEventListener('blur', () => {
      this.focused.set(false);
      this.control().markAsTouched();
    });
    effect(() => {
      const control = this.control();
      control.revision();
      const text = control.value ?? '';
      if (isBox) element.checked = !!control.value;
      else if (element.value !== text) element.value = text;
      if (element.disabled !== control.disabled) element.disabled = control.disabled;
    });
  }
}
