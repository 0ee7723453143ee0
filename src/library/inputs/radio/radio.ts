import { Component } from '@angular/core';
import { ErrorLine } from '@library/controls/error/error-line';
import { provideValueAccessor } from '@library/controls/kn-control-value-accessor';
import { RadioGroup } from './radio-group';
import { RadioInputs } from './radio-inputs';

/** One of a few options. A page may put another layout into it, marked with the attribute `options`. */
@Component({
  selector: 'kn-radio',
  imports: [ErrorLine, RadioInputs],
  template: `
    <div class="kn-input-label">
      <span [id]="fieldId">{{ label() }}</span>
      <ng-content />
    </div>
    <div class="kn-input-field">
      <ng-content select="[options]"><kn-radio-inputs /></ng-content>
      <kn-error [control]="control" />
    </div>
  `,
  providers: [provideValueAccessor(() => Radio), { provide: RadioGroup, useExisting: Radio }],
  host: {
    role: 'radiogroup',
    '[attr.id]': 'id()',
    '[attr.aria-labelledby]': 'label() ? fieldId : null',
    '[attr.aria-invalid]': 'control.showError',
    '[attr.aria-required]': 'control.isRequired',
  },
})
export class Radio extends RadioGroup {}
