import { Component, input } from '@angular/core';
import { ErrorLine } from '@library/controls/error/error-line';
import { provideValueAccessor } from '@library/controls/kn-control-value-accessor';
import { NativeControl } from '@library/controls/native-control';
import { Underline } from '@library/controls/underline/underline';
import { Text } from './text';

/** An e-mail address. */
@Component({
  selector: 'kn-email',
  imports: [ErrorLine, NativeControl, Underline],
  templateUrl: './text.html',
  providers: [provideValueAccessor(() => Email)],
})
export class Email extends Text {
  /** A field of the type "email" would write what stands behind the @ in another way than its user. */
  override readonly inputmode = input<string | undefined>('email');
}
