import { Directive, inject, input } from '@angular/core';
import { NG_VALUE_ACCESSOR } from '@angular/forms';
import { KnControlValueAccessor } from './kn-control-value-accessor';

/**
 * Hears what `(valueChange)` of an input tells. A listener of a template has every component around it drawn
 * anew, in a form all fields at each key; this one leaves drawing to the signals that its function writes.
 */
@Directive({ selector: '[knValueChange]' })
export class ValueChangeListener {
  readonly listener = input.required<(value: never) => void>({ alias: 'knValueChange' });

  constructor() {
    const [valueAccessor] = inject(NG_VALUE_ACCESSOR, { self: true }) as unknown as KnControlValueAccessor[];
    valueAccessor.valueChange?.subscribe((value) => this.listener()(value as never));
  }
}
