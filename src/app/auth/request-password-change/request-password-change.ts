/*
 * Sends the entered username to the platform and replaces the form by a confirmation once the
 * request has succeeded. `resetPassword` clears the previous error, checks the field, sends and
 * reports. `isSent` chooses which half of the template is shown, and `busy` holds back a second
 * request during the first. Errors are handed to `UserAccessManager`, as this template has no
 * place for them.
 */
import { Component, inject, signal } from '@angular/core';
import { VeldraTK } from '@app/core/dictionaries/veldra';
import { ErrorService } from '@app/core/errors/error-service';
import { UserAccessManager } from '@app/core/session/user-access-manager';
import { KnControl } from '@library/controls/kn-control';
import { Autofocus } from '@library/kit/autofocus/autofocus';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { Message } from '@library/kit/message/message';
import { Text } from '@library/inputs/text/text';
import { TranslatePipe } from '@ngx-translate/core';
import { KnError, UsersClient } from '@sdk';
import { injectSending } from '../sending';
import { requiredText } from '../required-text';

/** Has a link for a new password sent to who has forgotten the old one. */
@Component({
  selector: 'kv-request-password-change',
  imports: [Autofocus, Message, Text, TranslatePipe],
  template: `
    @if (isSent()) {
      <kn-message class="success" icon="successSolid" role="status">
        <h1>{{ veldraTK.RequestPasswordChangeFeedbackEmailSentHeading | translate }}</h1>
        <p>{{ veldraTK.RequestPasswordChangeFeedbackEmailSent | translate }}</p>
      </kn-message>
    } @else {
      <h1>{{ veldraTK.RequestPasswordChangeHeading | translate }}</h1>
      <p>{{ veldraTK.RequestPasswordChangeMessage | translate }}</p>
      <form novalidate autocapitalize="none" (submit)="$event.preventDefault(); resetPassword()">
        <kn-text
          knAutofocus
          name="username"
          autocomplete="username"
          [label]="commonTK.UsernameLabel | translate"
          [control]="username"
        />
        <button class="kn-button" [disabled]="busy()">
          {{ veldraTK.ActionRequestPasswordChange | translate }}
        </button>
      </form>
    }
  `,
  styleUrl: '../screen.css',
})
export class RequestPasswordChange {
  protected readonly commonTK = CommonTK;
  protected readonly veldraTK = VeldraTK;
  protected readonly isSent = signal(false);
  protected readonly busy = injectSending();
  /**
   * `requiredText` injects its message, so it has to be called while the component is being
   * created, as here.
   */
  protected readonly username = new KnControl<string>(requiredText());

  private readonly access = inject(UserAccessManager);
  private readonly errors = inject(ErrorService);
  private readonly text = injectText();
  private readonly users = inject(UsersClient);

  protected async resetPassword(): Promise<void> {
    this.access.showError(null);
    this.username.setSubmitted();
    // Checked here as well as on the button, which is disabled only with the next rendering.
    if (this.username.invalid || this.busy()) return;
    this.busy.set(true);
    try {
      // The validator ignores outer blanks but leaves them in the value, so " inspector " is sent
      // as "inspector". An empty value has been turned away above, hence the assertion.
      await this.users.resetPassword(this.username.value!.trim());
      // Nothing sets this back; another request needs the screen to be opened anew.
      this.isSent.set(true);
    } catch (failure) {
      const message = this.errors.explain(failure, this.text(VeldraTK.RequestPasswordChangeErrorRequestFail));
      this.access.showError(new KnError(message));
    } finally {
      // Runs after a failure too, so that the user can send the form again.
      this.busy.set(false);
    }
  }
}
