import { Directive } from '@angular/core';

const fields = 'input, textarea';

/** A click puts the focus into the first text field of the element that was hit. */
@Directive({ selector: '[onclickFocus]', host: { '(click)': 'focusField($event.target)' } })
export class ClickFocus {
  protected focusField(target: EventTarget | null): void {
    if (!(target instanceof Element)) return;
    const field = target.matches(fields) ? target : target.querySelector(fields);
    (field as HTMLElement | null)?.focus();
  }
}
