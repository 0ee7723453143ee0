import { Directive, effect, ElementRef, inject, Injector, input, signal } from '@angular/core';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { ToastService } from '@library/kit/toast/toast.service';
import { TranslateService } from '@ngx-translate/core';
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
    // Without a tab index Safari gives a box no focus.
    if (isBox) element.tabIndex = 0;
    const injector = inject(Injector);
    element.addEventListener('input', () => {
      this.control().markAsDirty();
      this.control().setValue(isBox ? element.checked : element.value);
    });
    element.addEventListener('paste', (event) => {
      if (willBeCut(element, event)) warn(injector, element.maxLength);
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
      if (isBox) element.checked = isTicked(control.value);
      else if (element.value !== text) element.value = text;
      if (element.disabled !== control.disabled) element.disabled = control.disabled;
    });
  }
}

/** Some records hold their answer as a text. */
export const isTicked = (value: unknown): boolean => !!value && value !== 'false';

/** The browser keeps the beginning, without a word. */
function willBeCut(field: HTMLInputElement, event: ClipboardEvent) {
  const { maxLength, selectionEnd, selectionStart, value } = field;
  const text = event.clipboardData?.getData('text/plain').replace(/\r\n/g, '\n') ?? '';
  // One line goes without its end, which a cell of a spreadsheet brings along.
  const pasted = (field instanceof HTMLInputElement ? text.replace(/\n+$/, '') : text).length;
  const kept = value.length - ((selectionEnd ?? 0) - (selectionStart ?? 0));
  return maxLength >= 0 && kept + pasted > maxLength;
}

function warn(injector: Injector, length: number): void {
  const message = injector.get(TranslateService).instant(CommonTK.TextCutMessage, { length }) as string;
  injector.get(ToastService).warning(message);
}
