import { Component } from '@angular/core';
import { ErrorLine } from '@library/controls/error/error-line';
import { provideValueAccessor } from '@library/controls/kn-control-value-accessor';
import { NativeControl } from '@library/controls/native-control';
import { Checkbox } from '../checkbox/checkbox';

/** Yes or no, as a switch. */
@Component({
  selector: 'kn-switch',
  imports: [ErrorLine, NativeControl],
  templateUrl: './switch.html',
  styleUrl: './switch.css',
  providers: [provideValueAccessor(() => Switch)],
})
export class Switch extends Checkbox {}
