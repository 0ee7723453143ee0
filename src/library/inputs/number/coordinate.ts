import { Component, signal } from '@angular/core';
import { ErrorLine } from '@library/controls/error/error-line';
import { provideValueAccessor } from '@library/controls/kn-control-value-accessor';
import { Underline } from '@library/controls/underline/underline';
import { NumberInput } from './number-input';

/** A latitude or a longitude, to a tenth of a metre: further decimals are cut off. */
@Component({
  selector: 'kn-coordinate',
  imports: [ErrorLine, Underline],
  templateUrl: './number-like.html',
  providers: [provideValueAccessor(() => Coordinate)],
})
export class Coordinate extends NumberInput {
  protected override readonly limits = signal({ decimals: 6, isCoordinate: true });
  protected override readonly stepSize = signal(0.000001);
}
