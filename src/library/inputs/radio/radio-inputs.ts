import { Component, inject } from '@angular/core';
import { NamePropertyPipe } from '@library/display/pipes/name-property-pipe';
import { Grid } from '@library/kit/grid/grid';
import { RadioGroup } from './radio-group';
import { RadioInputWrapper } from './radio-input-wrapper';
import { RadioOption } from './radio-option';

/** The options of a radio group by their names, as circles or as buttons. */
@Component({
  selector: 'kn-radio-inputs',
  imports: [Grid, NamePropertyPipe, RadioInputWrapper, RadioOption],
  templateUrl: './radio-inputs.html',
  styleUrl: './radio-inputs.css',
})
export class RadioInputs {
  protected readonly group = inject(RadioGroup);

  /** Of a yes or no question. */
  protected isPositive(option: unknown): boolean {
    return !!(option as { value?: unknown }).value;
  }
}
