import { Service, Type, inject } from '@angular/core';
import { AppDeviceService } from '@app/core/device/app-device-service';
import { VeldraTK } from '@app/core/dictionaries/veldra';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { FeatureFlagService } from '@library/foundation/feature-flag-service';
import { ModalSize } from '@library/kit/modal/modal-config';
import { ModalService } from '@library/kit/modal/modal.service';
import { Observable, Subscription, filter, map, take } from 'rxjs';
import { watchUse } from './lock-trigger';
import { PasswordCheck } from './password-check/password-check';
import { PinCheck } from './pin-check/pin-check';
import { PinResult } from './pin-result';
import { PinSetup, PinSetupData } from './pin-setup/pin-setup';
import { Pins, usualTimeout } from './pins';
import type { LockScreen } from './lock-screen';

const options: [key: string, id: number][] = [
  [VeldraTK.PINTimeoutImmediately, 1],
  [VeldraTK.PINTimeout10Seconds, usualTimeout],
  [VeldraTK.PINTimeout1Minute, 60_000],
  [VeldraTK.PINTimeout5Minutes, 300_000],
  [VeldraTK.PINTimeout10Minutes, 600_000],
  [VeldraTK.PINTimeout1Hour, 3_600_000],
  [VeldraTK.PINTimeout1Day, 86_400_000],
];

/** Puts the application behind four digits of the user's. */
@Service()
export class PinService extends Pins {
  private readonly device = inject(AppDeviceService);
  private readonly flags = inject(FeatureFlagService);
  private readonly modals = inject(ModalService);
  private readonly text = injectText();

  readonly timeoutOptions = options.map(([key, id]) => ({
    id,
    name: this.text(key),
    ...(id === usualTimeout && { default: true }),
  }));
  private isFlagged = false;
  private isOpen = false;
  private entrance?: Promise<boolean>;
  private trigger?: Subscription;

  /** Whether the user finds settings of the lock. */
  isEnabled(): boolean {
    return (this.device.isNative() || this.isFlagged) && !!this.context.project?.usesPinLock;
  }

  /**
   * Lets nobody in before the lock is open; false for who signs out instead. Whoever asks meanwhile, as a link does that
   * arrives while the lock is closed, waits for the same answer.
   */
  init(): Promise<boolean> {
    this.entrance ??= this.enter().finally(() => (this.entrance = undefined));
    return this.entrance;
  }

  private async enter(): Promise<boolean> {
    this.isFlagged = await this.flags.isEnabled('desktopPin');
    if (!this.isFlagged) {
      // The settings promise a lock to who has a PIN.
      if (this.device.isNative() && this.getPin()) this.follow(this.watchReturns());
      return true;
    }
    // The lock has been open since, or lies over the screens.
    if (this.trigger?.closed === false) return true;
    const message = this.text(VeldraTK.PINConfigurationTitle);
    const isOpened = await (this.getPin() ? this.showPinCheck() : this.showPinSetup({ message }));
    if (isOpened) this.follow(this.checkPinTrigger());
    return isOpened;
  }

  showPinCheck(): Promise<boolean> {
    return this.show(PinCheck, undefined);
  }

  showPinSetup(data: PinSetupData): Promise<boolean> {
    return this.show(PinSetup, data);
  }

  async showPinReset(): Promise<boolean> {
    if (!(await this.show(PasswordCheck, { closeAllowed: true }))) return false;
    return this.showPinSetup({ message: this.text(VeldraTK.PINResetTitle), closeAllowed: true });
  }

  checkPinTrigger(): Observable<unknown> {
    return watchUse(() => this.getPin()?.timeout);
  }

  /** One trigger at a time, until the user signs out. */
  private follow(locks: Observable<unknown>): void {
    this.trigger?.unsubscribe();
    this.trigger = locks.subscribe(() => void this.showPinCheck());
    this.auth.logouts.pipe(take(1)).subscribe(() => this.trigger?.unsubscribe());
  }

  private watchReturns(): Observable<unknown> {
    return this.device.resume.pipe(
      map((away) => [away, this.getPin()?.timeout ?? Infinity]),
      filter(([away, timeout]) => away >= timeout),
    );
  }

  private async show<Data>(screen: Type<LockScreen<Data>>, data: Data): Promise<boolean> {
    if (this.isOpen) return false;
    this.isOpen = true;
    // A film that fills the screen lies above everything else.
    if (document.fullscreenElement) void document.exitFullscreen();
    try {
      const options = { guard: true, lock: true };
      const result = this.modals.open(screen, {
        display: ModalSize.FullScreen,
        data: data as never,
        options,
      });
      return (await result) === PinResult.Verified;
    } finally {
      this.isOpen = false;
    }
  }
}
