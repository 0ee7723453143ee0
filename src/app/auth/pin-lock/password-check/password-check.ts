/*
 * Asks for the password of the signed-in user and closes with Verified once the server has taken
 * it. A user whose hasPassword is false gets a message in place of the field, and can only log out
 * or, where closeAllowed is set, go back. A refused password keeps the screen open with its
 * message; a server out of reach closes it with NotVerified after an alert.
 */
import { Component, inject, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { Client, judgeFailure } from '@sdk';
import { ShellTK } from '@app/core/dictionaries/shell';
import { ErrorService } from '@app/core/errors/error-service';
import { KnControl } from '@library/controls/kn-control';
import { Password } from '@library/inputs/password/password';
import { Autofocus } from '@library/kit/autofocus/autofocus';
import { requiredText } from '../../required-text';
import { LockScreen } from '../lock-screen';
import { PinResult } from '../pin-result';

/** Who knows the password may choose a new PIN. The session stays as it is. */
@Component({
  selector: 'kv-password-check',
  imports: [Autofocus, Password, TranslatePipe],
  template: `
    <form novalidate class="screen" (submit)="$event.preventDefault(); check()">
      <h2>
        <label for="known-password">
          {{ (hasPassword ? keys.PINPasswordCheckVerifyPasswordLabel : keys.PINResetTitle) | translate }}
        </label>
      </h2>
      @if (hasPassword) {
        <kn-password
          class="field"
          knAutofocus
          name="password"
          autocomplete="current-password"
          [id]="'known-password'"
          [control]="password"
        />
        <p class="error" role="alert" [class.shaken]="error()">{{ error() }}</p>
        <button class="kn-button" [disabled]="busy()">{{ keys.ActionNext | translate }}</button>
      } @else {
        <p>{{ keys.PINNewSignInMessage | translate }}</p>
      }
      <footer>
        @if (data.closeAllowed) {
          <button type="button" class="kn-button tertiary" (click)="runtime.close(results.NotVerified)">
            {{ keys.ActionBack | translate }}
          </button>
        }
        <button type="button" class="kn-button tertiary" (click)="logout()">
          {{ keys.ActionLogout | translate }}
        </button>
      </footer>
    </form>
  `,
  styleUrl: '../lock-screen.css',
  styles: `
    .field {
      width: 100%;
      padding: 1rem;
      border-radius: var(--border-radius);
      color: var(--kn-text);
      background: var(--kn-surface);
    }
  `,
})
export class PasswordCheck extends LockScreen<{ closeAllowed?: boolean }> {
  private readonly client = inject(Client);
  private readonly errors = inject(ErrorService);
  /** Identity providers keep those of their users. */
  protected readonly hasPassword = this.auth.userInfo?.hasPassword !== false;
  protected readonly password = new KnControl<string>(requiredText());
  /**
   * Holds from the sending of a password until its answer has been dealt with, the alert included.
   */
  protected readonly busy = signal(false);

  /**
   * An empty field or a second submit during a running check sends nothing. The old message goes
   * first, so that a refusal of the next attempt appears as a new one.
   */
  protected async check(): Promise<void> {
    this.error.set(undefined);
    this.password.setSubmitted();
    if (this.password.invalid || this.busy()) return;
    this.busy.set(true);
    try {
      // The answer itself isn't read: resolving means that the password is right, and every
      // rejection goes to explain().
      await this.client.checkPassword({
        username: this.auth.userInfo!.username,
        password: this.password.value!,
      });
      this.runtime.close(PinResult.Verified);
    } catch (error) {
      // Awaited, so that busy stays set and nothing can be sent from beneath an open alert.
      await this.explain(error);
    }
    this.busy.set(false);
  }

  /**
   * Without a connection nobody has judged the password, so it isn't refused: the caller hears
   * NotVerified and has to leave the PIN as it was. Any other failure is put into words for the
   * user, who can try again.
   */
  private async explain(error: unknown): Promise<void> {
    if (judgeFailure(error) === 'out of reach') {
      const title = this.text(ShellTK.ErrorNoInternet);
      const message = this.text(ShellTK.ErrorCheckConnectivity);
      // The screen closes only after the alert has been answered; the other way round the alert
      // would lie over whatever comes next.
      await this.modals.openAlert({ title, message }, { lock: true });
      return this.runtime.close(PinResult.NotVerified);
    }
    this.refuse(this.errors.explain(error));
  }
}
