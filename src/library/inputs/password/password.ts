/*
 * Adds to the text field that it inherits from TextLike what a password needs: another
 * autocomplete default and the state of being readable.
 */
import { Component, booleanAttribute, input, model } from '@angular/core';
import { ErrorLine } from '@library/controls/error/error-line';
import { provideValueAccessor } from '@library/controls/kn-control-value-accessor';
import { NativeControl } from '@library/controls/native-control';
import { Underline } from '@library/controls/underline/underline';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { Icon } from '@library/kit/icon/icon';
import { TranslatePipe } from '@ngx-translate/core';
import { TextLike } from '../text-like';

/** A password, which the user may look at where the page allows it. */
@Component({
  selector: 'kn-password',
  imports: [ErrorLine, Icon, NativeControl, TranslatePipe, Underline],
  templateUrl: './password.html',
  providers: [provideValueAccessor(() => Password)],
})
export class Password extends TextLike {
  /**
   * Tells browsers to offer no stored password. A page that asks for the present one passes
   * current-password.
   */
  override readonly autocomplete = input<string | null | undefined>('new-password');
  /**
   * The transform lets a page write the bare attribute to mean true.
   */
  readonly showReveal = input(false, { transform: booleanAttribute });
  /** Whether the password can be read. */
  readonly reveal = model(false);

  /**
   * Makes the translation keys reachable from the template, which sees only members of the class.
   */
  protected readonly keys = SharedTermsTK;
}
