import { Injector, inject } from '@angular/core';
import { CanActivateFn } from '@angular/router';
import { DeviceService } from '@library/foundation/device/device-service';
import { FeatureFlagService } from '@library/foundation/feature-flag-service';

/** Nothing of the signed-in application is drawn before its lock is open. Most have none, and load none. */
export const pinLockGuard: CanActivateFn = async () => {
  const [injector, isNative] = [inject(Injector), inject(DeviceService).isNative()];
  if (!isNative && !(await inject(FeatureFlagService).isEnabled('desktopPin'))) return true;
  const { PinService } = await import('./pin-lock/pin-service');
  return injector.get(PinService).init();
};
