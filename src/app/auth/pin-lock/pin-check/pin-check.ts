import { Component, inject, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { FingerprintService } from '@app/core/device/fingerprint-service';
import { LockScreen } from '../lock-screen';
import { PasswordCheck } from '../password-check/password-check';
import { PinPad } from '../pin-pad/pin-pad';
import { PinResult } from '../pin-result';
import { PinSetup } from '../pin-setup/pin-setup';

const inFront = { guard: true, lock: true };

/** Lets the user back in. */
@Component({
  selector: 'kv-pin-check',
  imports: [PinPad, TranslatePipe],
  template: `
    <div class="screen">
      <h2>{{ keys.PINCheckEnterPINLabel | translate }}</h2>
      <p class="error" role="alert" [class.shaken]="error()">{{ error() }}</p>
      <kv-pin-pad [(pin)]="pin" (pinChange)="error.set(undefined)" (complete)="check($event)" />
      <footer>
        <button type="button" class="kn-button tertiary" (click)="logout()">
          {{ keys.ActionLogout | translate }}
        </button>
        <button type="button" class="kn-button tertiary" (click)="reset()">
          {{ keys.PINCheckForgotPINLabel | translate }}
        </button>
      </footer>
    </div>
  `,
  styleUrl: '../lock-screen.css',
})
export class PinCheck extends LockScreen {
  private readonly fingerprints = inject(FingerprintService);
  protected readonly pin = signal('');

  constructor() {
    super();
    if (this.pins.getPinDetails()?.fingerprint) void this.recognise();
  }

  protected async check(pin: string): Promise<void> {
    if (await this.pins.verifyPin(pin)) return this.runtime.close(PinResult.Verified);
    this.pin.set('');
    this.refuse(this.text(this.keys.PINCheckErrorIncorrectPIN));
  }

  /** Costs the password, and nothing else. */
  protected async reset(): Promise<void> {
    const isKnown = await this.modals.openFullScreen(PasswordCheck, { closeAllowed: true }, inFront);
    if (isKnown !== PinResult.Verified) return;
    const message = this.text(this.keys.PINResetTitle);
    const result = await this.modals.openFullScreen(PinSetup, { message, closeAllowed: true }, inFront);
    if (result === PinResult.Verified) this.runtime.close(result);
  }

  private async recognise(): Promise<void> {
    let kind: string;
    try {
      kind = await this.fingerprints.isAvailable();
    } catch (error) {
      console.warn('PinCheck: no fingerprints', error);
      return;
    }
    if (!kind) return;
    try {
      await this.fingerprints.show();
      this.runtime.close(PinResult.Verified);
    } catch {
      const { PINCheckErrorFaceIDFail, PINCheckErrorFingerprintFail } = this.keys;
      this.error.set(this.text(kind === 'face' ? PINCheckErrorFaceIDFail : PINCheckErrorFingerprintFail));
    }
  }
}
