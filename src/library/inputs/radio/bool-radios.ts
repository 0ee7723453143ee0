/*
 * Draws the options of a radio group in a grid, yes with a tick in the success colour and the rest
 * with a cross in the error colour. It keeps no state: options, choice and disabling are read from
 * the injected group, and the native inputs report a press back to that group.
 */
import { Component, inject } from '@angular/core';
import { NamePropertyPipe } from '@library/display/pipes/name-property-pipe';
import { Grid } from '@library/kit/grid/grid';
import { RadioGroup } from './radio-group';
import { RadioInputWrapper } from './radio-input-wrapper';
import { RadioOption } from './radio-option';

/** Yes and no, ticked or crossed. */
@Component({
  selector: 'kn-bool-radios',
  imports: [Grid, NamePropertyPipe, RadioInputWrapper, RadioOption],
  template: `
    <div knGrid columnGap="sm" [columns]="group.columns()">
      @for (offered of group.offered(); track $index) {
        <kn-radio-input-wrapper
          [label]="offered.option | nameProperty: group.nameProperty()"
          [icon]="isYes(offered.option) ? tick : cross"
          [checked]="offered === group.choice()"
          [disabled]="group.disabled || offered.isUnknown"
          [class.success]="isYes(offered.option)"
          [class.error]="!isYes(offered.option)"
        >
          <input [knRadioOption]="offered" />
        </kn-radio-input-wrapper>
      }
    </div>
  `,
  styles: `
    .success {
      --option-colour: var(--success);
    }

    .error {
      --option-colour: var(--error);
    }
  `,
})
export class BoolRadios {
  protected readonly group = inject(RadioGroup);

  protected readonly tick = { checked: 'radioTick', unchecked: 'radioCircle' };
  /**
   * Shares its unchecked symbol with the tick, so the symbols differ only once an option is
   * chosen.
   */
  protected readonly cross = { checked: 'radioCross', unchecked: 'radioCircle' };

  /**
   * Only the boolean true is a yes: an option with the value 1 or 'true' gets the cross.
   */
  protected isYes(option: unknown): boolean {
    return (option as { value?: unknown }).value === true;
  }
}
