/*
 * Asks for a new PIN twice and closes as verified once both entries agree and the PIN is stored.
 * The pad hands each complete entry to `take`, which keeps the first in `first` and compares the
 * second with it; the same signal switches the heading. Between comparison and storing, the user
 * may be offered recognition by the device, and the outcome is saved with the PIN.
 */
import { Component, inject, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { FingerprintService } from '@app/core/device/fingerprint-service';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { LockScreen } from '../lock-screen';
import { PinPad } from '../pin-pad/pin-pad';
import { PinResult } from '../pin-result';

export interface PinSetupData {
  message?: string;
  closeAllowed?: boolean;
}

/** Takes a new PIN, twice. */
@Component({
  selector: 'kv-pin-setup',
  imports: [PinPad, TranslatePipe],
  template: `
    <div class="screen">
      @if (data.message) {
        <strong>{{ data.message }}</strong>
      }
      <h2 aria-live="polite">
        {{ (first() ? keys.PINSetupConfirmPINLabel : keys.PINSetupCreatePINLabel) | translate }}
      </h2>
      <p class="error" role="alert" [class.shaken]="error()">{{ error() }}</p>
      <kv-pin-pad [(pin)]="pin" (pinChange)="error.set(undefined)" (complete)="take($event)" />
      <footer>
        @if (data.closeAllowed) {
          <button type="button" class="kn-button tertiary" (click)="runtime.close(results.Closed)">
            {{ keys.ActionBack | translate }}
          </button>
        }
        <button type="button" class="kn-button tertiary" (click)="logout()">
          {{ keys.ActionLogout | translate }}
        </button>
      </footer>
    </div>
  `,
  styleUrl: '../lock-screen.css',
})
export class PinSetup extends LockScreen<PinSetupData> {
  private readonly fingerprints = inject(FingerprintService);
  protected readonly first = signal('');
  protected readonly pin = signal('');

  protected async take(pin: string): Promise<void> {
    const first = this.first();
    // The second entry empties the signal whether it matches or not. After 1234 and then 1243 the
    // user therefore starts over, and the next entry counts as a first one.
    this.first.set(first ? '' : pin);
    if (!first) return;
    if (first !== pin) return this.refuse(this.text(this.keys.PINSetupErrorCheckNotMatch));
    // Nothing is stored while the question is open, and closing comes last, so whoever receives
    // `Verified` finds the PIN saved.
    await this.pins.savePin(pin, await this.offerFingerprint());
    this.runtime.close(PinResult.Verified);
  }

  /** Whether the user wants to and can be recognised by the device. */
  private async offerFingerprint(): Promise<boolean> {
    // A failing query counts as no recognition at all, so the PIN can be set all the same.
    const kind = await this.fingerprints.isAvailable().catch(() => undefined);
    if (!kind) return false;
    const { keys } = this;
    const isFace = kind === 'face';
    const isWanted = await this.ask({
      title: isFace ? keys.FaceIDLabel : keys.FingerprintLabel,
      message: isFace ? keys.PINSetupChooseFaceIDMessage : keys.PINSetupChooseFingerprintMessage,
      confirmLabel: CommonTK.YesLabel,
      cancelLabel: CommonTK.NoLabel,
    });
    // The condition never changes: the loop ends by returning, with true after a recognition or
    // false when the user declines another try.
    while (isWanted) {
      try {
        await this.fingerprints.show();
        return true;
      } catch (error) {
        console.warn('Check fingerprint error', error);
        const isRepeated = await this.ask({
          title: keys.PINSetupFeedbackFailTitle,
          message: isFace
            ? keys.PINSetupFeedbackFaceIDFailMessage
            : keys.PINSetupFeedbackFingerprintFailMessage,
          confirmLabel: keys.ActionRetry,
          cancelLabel: keys.PINSetupActionUsePIN,
        });
        if (!isRepeated) return false;
      }
    }
    return false;
  }

  /**
   * The values arrive as dictionary keys and are translated here, while the names stay what
   * `openConfirm` receives.
   */
  private async ask(question: Record<'title' | 'message' | 'confirmLabel' | 'cancelLabel', string>) {
    const texts = Object.entries(question).map(([name, key]) => [name, this.text(key)]);
    return !!(await this.modals.openConfirm(Object.fromEntries(texts), { lock: true }));
  }
}
