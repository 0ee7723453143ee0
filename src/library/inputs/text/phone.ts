/*
 * One line of text whose native field has the type 'tel'. The template and the rest of the
 * behaviour are those of Text, including the trimming of a refused value on change.
 */
import { Component } from '@angular/core';
import { ErrorLine } from '@library/controls/error/error-line';
import { provideValueAccessor } from '@library/controls/kn-control-value-accessor';
import { NativeControl } from '@library/controls/native-control';
import { Underline } from '@library/controls/underline/underline';
import { Text } from './text';

/** A telephone number. */
@Component({
  selector: 'kn-phone',
  imports: [ErrorLine, NativeControl, Underline],
  templateUrl: './text.html',
  providers: [provideValueAccessor(() => Phone)],
})
export class Phone extends Text {
  protected override readonly type = 'tel';
}
