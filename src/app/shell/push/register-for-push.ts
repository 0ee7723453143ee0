import { Injector, inject } from '@angular/core';
import { Config } from '@app/core/config/app-config';
import { AppDeviceService } from '@app/core/device/app-device-service';
import { DeviceRegistrationService } from '@app/core/device/device-registration-service';

/** Asks the user for permission, where the tenant sends notifications. */
export async function registerForPush(): Promise<void> {
  const [injector, device] = [inject(Injector), inject(AppDeviceService)];
  const isWanted = inject(Config).korvane.tenantSettings?.arePushNotificationsEnabled;
  if (!isWanted || !device.isNative()) return;
  const { NotificationService } = await import('./notification-service');
  const token = await injector.get(NotificationService).init();
  if (!token) return console.warn('NotificationService no token found!');
  device.notificationToken = token;
  await injector.get(DeviceRegistrationService).register();
}
