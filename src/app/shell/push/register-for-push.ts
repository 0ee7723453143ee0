/*
 * Registers a native device for push notifications where the tenant has them enabled, and does so
 * again for each token that arrives.
 */
import { DestroyRef, Injector, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Config } from '@app/core/config/app-config';
import { AppDeviceService } from '@app/core/device/app-device-service';
import { DeviceRegistrationService } from '@app/core/device/device-registration-service';

/** Asks the user for permission, where the tenant sends notifications. */
export async function registerForPush(): Promise<void> {
  // Everything from the injection context is taken before the first await, after which inject
  // would throw; later services come from the injector kept here.
  const [injector, device, destroyRef] = [inject(Injector), inject(AppDeviceService), inject(DestroyRef)];
  const isWanted = inject(Config).korvane.tenantSettings?.arePushNotificationsEnabled;
  if (!isWanted || !device.isNative()) return;
  const { NotificationService } = await import('./notification-service');
  const notifications = injector.get(NotificationService);
  // Subscribed before init, so that a token that arrives during it is not missed.
  notifications.tokens.pipe(takeUntilDestroyed(destroyRef)).subscribe((token) => {
    device.notificationToken = token;
    void injector.get(DeviceRegistrationService).register();
  });
  if (!(await notifications.init())) console.warn('NotificationService no token found!');
}
