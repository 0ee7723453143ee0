/*
 * Closes with Verified in one of three ways: the right PIN, recognition by the device, or a new
 * PIN chosen after the password. A failed attempt leaves the screen open with a message.
 * Recognition needs both the user's stored consent and a device that names a kind; it then starts
 * by itself once, when the page is in front, and after that by the button.
 */
import { Component, DestroyRef, inject, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FingerprintService } from '@app/core/device/fingerprint-service';
import { PageLife } from '@library/foundation/device/page-life';
import { NEVER, merge, of, take } from 'rxjs';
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
      @if (kind(); as kind) {
        <button type="button" class="kn-button secondary" (click)="recognise(kind)">
          {{ (kind === 'face' ? keys.FaceIDLabel : keys.FingerprintLabel) | translate }}
        </button>
      }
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
  /** How the device can recognise this user. */
  protected readonly kind = signal<string | undefined>(undefined);
  private readonly destroyRef = inject(DestroyRef);
  /**
   * Set before the prompt is awaited, so a double click on the button opens one prompt, not two.
   */
  private isAsking = false;

  constructor() {
    super();
    // Not awaited: the PIN can be typed while the device is still being asked. Without the stored
    // fingerprint flag the device isn't asked, and no button appears.
    if (this.pins.getPinDetails()?.fingerprint) void this.offerRecognition();
  }

  /**
   * The pad has emptied itself before it hands the PIN over, so after a wrong one the user starts
   * again at the first digit. That digit changes the pin and thereby removes the message.
   */
  protected async check(pin: string): Promise<void> {
    if (await this.pins.verifyPin(pin)) return this.runtime.close(PinResult.Verified);
    this.refuse(this.text(this.keys.PINCheckErrorIncorrectPIN));
  }

  /** Costs the password, and nothing else. */
  protected async reset(): Promise<void> {
    const isKnown = await this.modals.openFullScreen(PasswordCheck, { closeAllowed: true }, inFront);
    // Back, for example, answers NotVerified: the lock stays and the old PIN with it.
    if (isKnown !== PinResult.Verified) return;
    const message = this.text(this.keys.PINResetTitle);
    const result = await this.modals.openFullScreen(PinSetup, { message, closeAllowed: true }, inFront);
    // Whoever has just proved the password and chosen a PIN isn't asked for it again.
    if (result === PinResult.Verified) this.runtime.close(result);
  }

  private async offerRecognition(): Promise<void> {
    // A rejection counts as a device that recognises nobody; the PIN still opens the lock.
    const kind = await this.fingerprints.isAvailable().catch((error: unknown) => {
      console.warn('PinCheck: no fingerprints', error);
      return undefined;
    });
    if (!kind) return;
    // The button shows at once, even while the page is away. The prompt waits for the first return
    // in that case, and take(1) matters because the prompt itself takes the focus and gives it
    // back: each return would otherwise open another.
    this.kind.set(kind);
    // The lock closes when the user leaves, and phones recognise nobody in the background.
    merge(PageLife.isAway ? NEVER : of(undefined), PageLife.back)
      .pipe(take(1), takeUntilDestroyed(this.destroyRef))
      .subscribe(() => void this.recognise(kind));
  }

  /**
   * Any rejection, a cancelled prompt too, ends in the message for this kind, and the lock stays.
   */
  protected async recognise(kind: string): Promise<void> {
    if (this.isAsking) return;
    this.isAsking = true;
    this.error.set(undefined);
    try {
      await this.fingerprints.show();
      this.runtime.close(PinResult.Verified);
    } catch {
      const { PINCheckErrorFaceIDFail, PINCheckErrorFingerprintFail } = this.keys;
      this.error.set(this.text(kind === 'face' ? PINCheckErrorFaceIDFail : PINCheckErrorFingerprintFail));
    } finally {
      // In finally, so that the button works again after a failure.
      this.isAsking = false;
    }
  }
}
