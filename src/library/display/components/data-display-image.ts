/*
 * Shows an image as wide as its container, up to a limit that surrounding styles can set through
 * `--kn-display-image-width`. A missing alternative text becomes empty, which marks the image as
 * decorative.
 */
import { Component, input } from '@angular/core';
import { DataDisplayImageValue } from '@library/data/display/data-display-value';
import { isDataDisplayImageValue } from '../values/value-guards';

@Component({
  selector: 'kn-data-display-image',
  template: '<img [src]="data().imageUrl" [alt]="data().alt ?? \'\'" />',
  styleUrl: './data-display-value.css',
  styles: `
    img {
      display: block;
      width: 100%;
      max-width: var(--kn-display-image-width, 26.265rem);
    }
  `,
})
export class DataDisplayImage {
  static readonly isDataAccepted = isDataDisplayImageValue;
  readonly data = input.required<DataDisplayImageValue>();
}
