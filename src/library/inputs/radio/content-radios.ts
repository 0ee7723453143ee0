import { Component, inject } from '@angular/core';
import { NamePropertyPipe } from '@library/display/pipes/name-property-pipe';
import { Grid } from '@library/kit/grid/grid';
import { RadioGroup } from './radio-group';
import { RadioInputWrapper } from './radio-input-wrapper';
import { RadioOption } from './radio-option';

/** Options that need more words or a picture, each in a box; the class `hide-icon` leaves the box alone. */
@Component({
  selector: 'kn-content-radios',
  imports: [Grid, NamePropertyPipe, RadioInputWrapper, RadioOption],
  templateUrl: './content-radios.html',
  styleUrl: './content-radios.css',
})
export class ContentRadios {
  protected readonly group = inject(RadioGroup);

  protected contentOf(option: unknown): string | undefined {
    return (option as { content?: string }).content;
  }
}
