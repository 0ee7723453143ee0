import { DestroyRef, Directive, ElementRef, afterNextRender, inject } from '@angular/core';

let count = 0;

/** Ties a message to its field, which then tells it to who comes to the field by ear. */
@Directive({ selector: 'div[knSaidByField]' })
export class SaidByField {
  constructor() {
    const message: HTMLElement = inject(ElementRef).nativeElement;
    const destroyRef = inject(DestroyRef);
    afterNextRender(() => {
      const field = findField(message.closest('.kn-input'));
      if (!field) return;
      message.id = `kn-error-${count++}`;
      const before = field.getAttribute('aria-describedby');
      field.setAttribute('aria-describedby', before ? `${message.id} ${before}` : message.id);
      destroyRef.onDestroy(() => {
        if (before) field.setAttribute('aria-describedby', before);
        else field.removeAttribute('aria-describedby');
      });
    });
  }
}

function findField(input: Element | null): Element | null | undefined {
  if (input?.matches('[role$=group]')) return input;
  return input?.querySelector('[aria-invalid=true]') ?? input?.querySelector('input, button');
}
