/*
 * Extends `Password` and also holds another `Password` in its own view, whose focus it reports as
 * its own. The breach warning follows the control of this outer component and is offered to the
 * template as a signal, beside the services for passwords and the clipboard.
 */
import { Component, computed, inject, viewChild } from '@angular/core';
import { provideValueAccessor } from '@library/controls/kn-control-value-accessor';
import { ClipboardService } from '@library/kit/clipboard/clipboard-service';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { Icon } from '@library/kit/icon/icon';
import { Message } from '@library/kit/message/message';
import { TranslatePipe } from '@ngx-translate/core';
import { breachWarning } from '../password/breach-warning';
import { Password } from '../password/password';
import { PasswordService } from '../password/password-service';

/** A new password, which the user may have generated, and copy; a breached one raises a warning. */
@Component({
  selector: 'kn-password-advanced',
  imports: [Icon, Message, Password, TranslatePipe],
  templateUrl: './password-advanced.html',
  styles: 'kn-message { margin-top: 0.5rem; }',
  providers: [provideValueAccessor(() => PasswordAdvanced)],
})
export class PasswordAdvanced extends Password {
  protected readonly passwords = inject(PasswordService);
  protected readonly clipboard = inject(ClipboardService);

  /**
   * False until the inner field exists. Being lazy, it may refer to `password`, which is
   * initialised after it.
   */
  override readonly focused = computed(() => !!this.password()?.focused());
  private readonly password = viewChild(Password);
  /**
   * Must be called while the component is constructed, since `breachWarning` injects. The control
   * is passed as a function because inputs are not set yet at that moment.
   */
  protected readonly pwned = breachWarning(() => this.control);

  protected readonly commonKeys = CommonTK;
}
