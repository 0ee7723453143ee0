/*
 * Compares the running version with the tenant's minimum and latest versions and acts on the
 * difference. A version below the minimum leads to a demand, one merely below the latest to an
 * offer. In a browser both work by a restart, in the native application by a locking modal or a
 * question that leads to the store. Stored versions keep the same reload or question from coming
 * back on each visit. Checks start with init and each navigation, and never overlap.
 */
import { Service, inject } from '@angular/core';
import { NavigationStart, Router } from '@angular/router';
import { Config } from '@app/core/config/app-config';
import { VeldraTK } from '@app/core/dictionaries/veldra';
import { Restart } from '@app/core/restart/restart';
import { TenantSettingsService } from '@app/core/session/tenant-settings-service';
import { DeviceService } from '@library/foundation/device/device-service';
import { StorageService } from '@library/foundation/device/storage-service';
import { WindowWrapper } from '@library/foundation/device/window-wrapper';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { ModalService } from '@library/kit/modal/modal.service';
import { TenantAppInfo } from '@sdk';
import { filter, startWith } from 'rxjs';
import lt from 'semver/functions/lt';
import valid from 'semver/functions/valid';
import { NewBuild } from './new-build';
import { RequiredUpdateModal } from './required-update/required-update-modal';

/**
 * Kept apart so that an offer does not use up a demand: with 2.6.0 offered, a required 2.5.0 is
 * still news under its own key.
 */
const forcedKey = 'KnForcedUpdateRequest';
const offeredKey = 'KnLastUpdateRequest';

/**
 * Brings the build that the tenant asks for. What cannot be had now must not cost anybody their work: until then the
 * present build goes on.
 */
@Service()
export class AppUpdateService {
  private readonly config = inject(Config);
  private readonly device = inject(DeviceService);
  private readonly modals = inject(ModalService);
  private readonly newBuild = inject(NewBuild);
  private readonly restart = inject(Restart);
  private readonly router = inject(Router);
  private readonly settings = inject(TenantSettingsService);
  private readonly storage = inject(StorageService);
  private readonly text = injectText();
  private readonly window = inject(WindowWrapper);
  private running?: Promise<void>;
  private isFollowing = false;
  /**
   * Lives in memory only, so after a reload the need for a lock is worked out again.
   */
  private isLocked = false;

  /** From now on each navigation is a moment to look for news. */
  init(): void {
    // A second subscription would double the checks, so further calls only check once more.
    if (this.isFollowing) return void this.checkQuietly();
    this.isFollowing = true;
    const navigations = this.router.events.pipe(filter((event) => event instanceof NavigationStart));
    navigations.pipe(startWith(undefined)).subscribe(() => void this.checkQuietly());
  }

  /** Whoever asks while a check runs joins it. */
  checkAppInfo(): Promise<void> {
    // Cleared after failures too, or every later caller would get the same rejected promise.
    this.running ??= this.check().finally(() => (this.running = undefined));
    return this.running;
  }

  private async checkQuietly(): Promise<void> {
    try {
      await this.checkAppInfo();
    } catch (error) {
      console.warn('AppUpdateService: the next navigation asks again', error);
    }
  }

  private async check(): Promise<void> {
    // Has to come first, because the versions compared below are read from the tenant settings.
    await this.settings.sync();
    const { version } = this.config;
    const info = this.config.korvane.tenantSettings?.appInfo;
    // An own version that semver can't parse ends the check here, since lt would throw on it.
    if (!info || !valid(version)) return;
    // The minimum goes first: at 2.4.9, with 2.5.0 required and 2.6.0 the latest, only the demand
    // for 2.5.0 runs.
    if (info.minVersion && lt(version, info.minVersion)) await this.demand(info, info.minVersion);
    else if (info.latestVersion && lt(version, info.latestVersion))
      await this.offer(info, info.latestVersion);
  }

  /** The present build may be used no more. */
  private async demand(info: TenantAppInfo, version: string): Promise<void> {
    // When interrupting is not possible, nothing is stored, so the next check tries again.
    if (this.isLocked || !(await this.mayInterrupt())) return;
    // One reload per required version. If the build is still too old afterwards, the version is
    // known and the modal follows instead of an endless loop of reloads.
    if (!this.device.isNative() && this.isNews(forcedKey, version))
      return this.restart.forRequiredNews(() => this.storage.storeString(forcedKey, version));
    this.isLocked = true;
    // Not awaited, because a modal that stays open would keep the running check pending, and later
    // callers would wait with it.
    void this.modals.openFullScreen(RequiredUpdateModal, info, { guard: true, lock: true });
  }

  private async offer({ appStoreLink }: TenantAppInfo, version: string): Promise<void> {
    if (!this.isNews(offeredKey, version)) return;
    // In a browser the restart receives this as a callback; natively it is called directly, before
    // the question.
    const remember = () => this.storage.storeString(offeredKey, version);
    if (!this.device.isNative()) {
      // The next start brings it in any case.
      if (this.restart.isUnused && (await this.newBuild.isAvailable())) await this.restart.forNews(remember);
      return;
    }
    if (!(await this.mayInterrupt())) return;
    // Stored before the answer, so a declined offer is not repeated for the same version.
    remember();
    const { cordova } = this.window;
    const text = (key: string) => this.text(key, { version });
    const isWanted = await this.modals.openConfirm({
      title: text(VeldraTK.UpdateAvailableTitle),
      message: text(VeldraTK.UpdateAvailableMessage),
      confirmLabel: text(SharedTermsTK.UpdateLabel),
      cancelLabel: text(SharedTermsTK.ActionCancel),
    });
    // Without a store link, agreeing opens nothing. The plain window steps in where the Cordova
    // browser plugin is absent.
    if (isWanted && appStoreLink) (cordova?.InAppBrowser ?? this.window).open(appStoreLink, '_system');
  }

  private isNews(key: string, version: string): boolean {
    const known = this.storage.loadString(key);
    // With 2.6.0 known, 2.7.0 is news, while 2.6.0 and 2.5.0 are not.
    return !known || lt(known, version);
  }

  /** What somebody has begun meanwhile counts more than the newest build. */
  private async mayInterrupt(): Promise<boolean> {
    // Asking for the build can take a while, so the look at the screens comes last, close to the
    // interruption.
    return (await this.newBuild.isAvailable()) && (await this.restart.isBetweenScreens());
  }
}
