/*
 * Gives its subclasses one way to end, by closing with a PinResult, and one error signal for their
 * templates to show. A logout from anywhere closes the screen with Logout and leaves the stored
 * PIN alone; one that is asked for on the screen itself and goes through also clears the PIN of
 * that user.
 */
import { Directive, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Config } from '@app/core/config/app-config';
import { VibrateService } from '@app/core/device/vibrate-service';
import { VeldraTK } from '@app/core/dictionaries/veldra';
import { Authentication } from '@app/core/session/auth-service';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { Modal } from '@library/kit/modal/modal';
import { ModalService } from '@library/kit/modal/modal.service';
import { PinResult } from './pin-result';
import { Pins } from './pins';

/** What the screens have in common that stand before the locked application. */
@Directive({ host: { class: 'kn-fills kn-scrolls' } })
export abstract class LockScreen<Data = void> extends Modal<Data, PinResult> {
  protected readonly pins = inject(Pins);
  protected readonly auth = inject(Authentication);
  protected readonly modals = inject(ModalService);
  private readonly config = inject(Config).korvane;
  protected readonly text = injectText();
  private readonly vibrator = inject(VibrateService);

  protected readonly keys = { ...SharedTermsTK, ...VeldraTK };
  protected readonly results = PinResult;
  protected readonly error = signal<string | undefined>(undefined);

  constructor() {
    super();
    // Also one in another window. The PIN stays for the next time.
    this.auth.logouts.pipe(takeUntilDestroyed()).subscribe(() => this.runtime.close(PinResult.Logout));
  }

  protected async logout(): Promise<void> {
    // Both are read before the await: once the session has ended the user info may be gone, and
    // clearPin still has to know whose PIN to drop.
    const [tenant, userId] = [this.config.tenant!, this.auth.userInfo!.id];
    const isOut = await this.auth.logout({ askConfirmation: true });
    if (isOut) this.pins.clearPin(tenant, userId);
  }

  /**
   * The message stays until a subclass clears it, as PinCheck does with the next digit.
   */
  protected refuse(message: string): void {
    this.error.set(message);
    this.vibrator.vibrate(500);
  }
}
