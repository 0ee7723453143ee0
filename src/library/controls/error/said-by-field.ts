import { DestroyRef, Directive, ElementRef, afterNextRender, inject } from '@angular/core';

let count = 0;

/** Ties a message to its field, in it or before it, which then tells it to who comes to the field by ear. */
@Directive({ selector: 'div[knSaidByField]' })
export class SaidByField {
  constructor() {
    const message: HTMLElement = inject(ElementRef).nativeElement;
    const destroyRef = inject(DestroyRef);
    afterNextRender(() => {
      const field = findField(message.closest('.kn-input') ?? message.previousElementSibling);
      if (!field) return;
      const id = (message.id = `kn-message-${count++}`);
      const others = () =>
        (field.getAttribute('aria-describedby') ?? '').split(' ').filter((one) => one !== id);
      field.setAttribute('aria-describedby', [...others(), id].join(' ').trim());
      destroyRef.onDestroy(() => field.setAttribute('aria-describedby', others().join(' ')));
    });
  }
}

function findField(input: Element | null): Element | null | undefined {
  if (input?.matches('[role$=group]')) return input;
  const fields = ['[aria-invalid=true]', 'input, canvas', 'select', 'button'];
  return fields.map((field) => input?.querySelector(field)).find(Boolean);
}
