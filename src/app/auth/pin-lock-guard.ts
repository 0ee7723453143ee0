import { Injector, inject } from '@angular/core';
import { DeviceService } from '@library/foundation/device/device-service';
import { FeatureFlagService } from '@library/foundation/feature-flag-service';

/** Nothing of the signed-in application is drawn before its lock is open. Most have none, and load none. */
export const pinLockGuard = async (): Promise<boolean> => {
  const [injector, isNative] = [inject(Injector), inject(DeviceService).isNative()];
  if (!isNative && !(await inject(FeatureFlagService).isEnabled('desktopPin'))) return true;
  const { PinService } = await import('./pin-lock/pin-service');
  return injector.get(PinService).init();
};
