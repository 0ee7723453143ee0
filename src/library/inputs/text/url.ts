/*
 * One line of text whose native field has the type 'url'. The template and the rest of the
 * behaviour are those of Text, including the trimming of a refused value on change.
 */
import { Component } from '@angular/core';
import { ErrorLine } from '@library/controls/error/error-line';
import { provideValueAccessor } from '@library/controls/kn-control-value-accessor';
import { NativeControl } from '@library/controls/native-control';
import { Underline } from '@library/controls/underline/underline';
import { Text } from './text';

/** A web address. */
@Component({
  selector: 'kn-url',
  imports: [ErrorLine, NativeControl, Underline],
  templateUrl: './text.html',
  providers: [provideValueAccessor(() => Url)],
})
export class Url extends Text {
  protected override readonly type = 'url';
}
