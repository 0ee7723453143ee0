import { Directive, ElementRef, effect, inject, input } from '@angular/core';
import { FormData } from '@sdk';
import { StartState } from '@library/foundation/forms/form-functions';

/** Labels its element with the number and the state of a record; an unnumbered new record leaves it as it is. */
@Directive({ selector: '[formDataLabel]' })
export class FormDataLabel {
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  readonly formData = input<FormData>();

  constructor() {
    effect(() => {
      const { _seqId, _state } = this.formData() ?? {};
      const label = [_seqId, _state === StartState ? '' : _state].filter(Boolean).join(' - ');
      if (label) this.element.textContent = `(${label})`;
    });
  }
}
