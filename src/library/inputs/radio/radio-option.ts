import { Directive, ElementRef, effect, inject, input } from '@angular/core';
import { OfferedOption } from '../offer-options';
import { RadioGroup } from './radio-group';

/** Makes a native radio button the one for an option of the group. Without a tab index Safari gives it no focus. */
@Directive({
  selector: 'input[knRadioOption]',
  host: { type: 'radio', class: 'kn-visually-hidden', tabindex: '0' },
})
export class RadioOption {
  readonly option = input.required<OfferedOption>({ alias: 'knRadioOption' });

  constructor() {
    const group = inject(RadioGroup);
    const element = inject<ElementRef<HTMLInputElement>>(ElementRef).nativeElement;
    element.name = group.groupName;
    // Listeners of a template would have the whole form drawn anew.
    element.addEventListener('change', () => group.choose(this.option().option));
    effect(() => {
      // Also when the group refused what the user has just pressed.
      group.control.revision();
      element.checked = this.option() === group.choice();
      element.disabled = group.disabled || this.option().isUnknown;
    });
  }
}
