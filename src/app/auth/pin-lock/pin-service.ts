import { Service, Type, inject } from '@angular/core';
import { AppDeviceService } from '@app/core/device/app-device-service';
import { VeldraTK } from '@app/core/dictionaries/veldra';
import { Restart } from '@app/core/restart/restart';
import { SessionStorageWrapper } from '@library/foundation/device/storage-wrapper';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { FeatureFlagService } from '@library/foundation/feature-flag-service';
import { ModalSize } from '@library/kit/modal/modal-config';
import { ModalService } from '@library/kit/modal/modal.service';
import { Observable, Subscription } from 'rxjs';
import { watchReturns, watchUse } from './lock-trigger';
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

/** Whose lock was open when the application began itself anew. */
const openKey = 'VeldraOpenLock';

/** Puts the application behind four digits of the user's. */
@Service()
export class PinService extends Pins {
  private readonly device = inject(AppDeviceService);
  private readonly flags = inject(FeatureFlagService);
  private readonly modals = inject(ModalService);
  private readonly restart = inject(Restart);
  private readonly window = inject(SessionStorageWrapper);
  private readonly text = injectText();

  readonly timeoutOptions = options.map(([key, id]) => ({
    id,
    name: this.text(key),
    ...(id === usualTimeout && { default: true }),
  }));
  private isFlagged = false;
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
    // Otherwise the lock is its user's own wish, which phones grant.
    if (!this.isFlagged && !(this.device.isNative() && this.getPin())) return true;
    // The lock has been open since, or lies over the screens.
    if (this.trigger?.closed === false) return true;
    const isOpened = (!this.isFlagged && this.wasOpen()) || (await this.open());
    if (isOpened) this.follow();
    return isOpened;
  }

  private open(): Promise<boolean> {
    const message = this.text(VeldraTK.PINConfigurationTitle);
    return this.getPin() ? this.showPinCheck() : this.showPinSetup({ message });
  }

  showPinCheck(): Promise<boolean> {
    return this.show(PinCheck, undefined);
  }

  showPinSetup(data: PinSetupData): Promise<boolean> {
    return this.show(PinSetup, data);
  }

  async showPinReset(): Promise<boolean> {
    // The first one replaces none, and identity providers keep the passwords of their users.
    const isUnprotected = !this.getPin() && this.auth.userInfo?.hasPassword === false;
    if (!isUnprotected && !(await this.show(PasswordCheck, { closeAllowed: true }))) return false;
    const message = this.text(VeldraTK.PINResetTitle);
    const isChosen = await this.showPinSetup({ message, closeAllowed: true });
    if (isChosen) this.follow();
    return isChosen;
  }

  checkPinTrigger(): Observable<unknown> {
    const getTimeout = () => this.getPin()?.timeout;
    return this.isFlagged ? watchUse(getTimeout) : watchReturns(this.device, getTimeout);
  }

  /** One trigger at a time, until the user signs out. */
  private follow(): void {
    if (this.trigger?.closed === false) return;
    const trigger = this.checkPinTrigger().subscribe(() => this.lock());
    trigger.add(this.restart.begins.subscribe(() => this.leaveOpen()));
    trigger.add(this.auth.logouts.subscribe(() => trigger.unsubscribe()));
    this.trigger = trigger;
  }

  private lock(): void {
    // Whoever sits there by now may neither go back nor choose another PIN.
    const others = this.modals.stack().filter(({ lock, type }) => lock && type !== PinCheck);
    others.reverse().forEach((modal) => this.modals.close(modal));
    void this.showPinCheck();
  }

  /** Phones end an application in the background; that it begins itself anew, for another language say, is no return. */
  private leaveOpen(): void {
    const { userInfo } = this.auth;
    if (userInfo && !this.modals.isLocked()) this.window.setItem(openKey, userInfo.id);
  }

  private wasOpen(): boolean {
    const userId = this.window.getItem(openKey);
    this.window.removeItem(openKey);
    return userId === this.auth.userInfo?.id;
  }

  private async show<Data>(screen: Type<LockScreen<Data>>, data: Data): Promise<boolean> {
    if (this.modals.isLocked()) return false;
    // A film that fills the screen lies above everything else.
    if (document.fullscreenElement) void document.exitFullscreen();
    const options = { guard: true, lock: true };
    const display = ModalSize.FullScreen;
    const result = await this.modals.open(screen, { display, data: data as never, options });
    return result === PinResult.Verified;
  }
}
