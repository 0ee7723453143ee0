import { Injector, inject } from '@angular/core';
import { StoredContext } from '@app/core/context/stored-context';
import { DeviceService } from '@library/foundation/device/device-service';
import { FeatureFlagService } from '@library/foundation/feature-flag-service';

/** Nothing of the user's project is drawn before its lock is open. Most have none, and load none. */
export const pinLockGuard = async (): Promise<boolean> => {
  // Who has not chosen a project yet has only just signed in.
  if (!inject(StoredContext).project) return true;
  const [injector, isNative] = [inject(Injector), inject(DeviceService).isNative()];
  if (!isNative && !(await inject(FeatureFlagService).isEnabled('desktopPin'))) return true;
  const { PinService } = await import('./pin-lock/pin-service');
  return injector.get(PinService).init();
};
