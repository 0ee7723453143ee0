/*
 * Draws one of three animations, picked by the type input, and hands the colour to the stylesheet
 * as the custom property --spinner-colour.
 */
import { Component, input } from '@angular/core';

export enum SpinnerType {
  Square = 'square',
  Grid = 'grid',
  Dots = 'dots',
}

@Component({
  selector: 'kn-spinner',
  template: `
    @switch (type()) {
      @case ('square') {
        <i class="square"></i>
      }
      @case ('grid') {
        <div class="cubes">
          @for (delay of gridDelays; track $index) {
            <i [style.animation-delay.ms]="delay"></i>
          }
        </div>
      }
      @case ('dots') {
        <div class="dots"><i></i><i></i></div>
      }
    }
  `,
  styleUrl: './spinner.css',
  host: { '[style.--spinner-colour]': 'colour()' },
})
export class Spinner {
  readonly type = input<`${SpinnerType}`>(SpinnerType.Dots);
  readonly colour = input<string>();

  /**
   * Milliseconds, one for each cell. Delays repeat, so the loop tracks by index; the seventh cell
   * starts at once, the third last.
   */
  protected readonly gridDelays = [200, 300, 400, 100, 200, 300, 0, 100, 200];
}
