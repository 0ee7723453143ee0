import { Injector, Service, inject } from '@angular/core';
import { DeviceService } from '@library/foundation/device/device-service';
import { InitStep } from '@app/core/init-step';

/** Only the native application receives notifications, and only it loads what shows them. */
@Service()
export class PushStep implements InitStep {
  private readonly device = inject(DeviceService);
  private readonly injector = inject(Injector);

  run(): void {
    if (this.device.isNative()) void this.start();
  }

  private async start(): Promise<void> {
    const { PushNotificationHandler } = await import('./push-notification-handler');
    this.injector.get(PushNotificationHandler).run();
  }
}
