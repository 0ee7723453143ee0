import { Service, inject } from '@angular/core';
import { Client } from '@sdk';
import { PlatformConfig } from '../config/platform-config';
import { AppDeviceService } from './app-device-service';

/** Tells the platform where its notifications reach the device. */
@Service()
export class DeviceRegistrationService {
  private readonly client = inject(Client);
  private readonly device = inject(AppDeviceService);
  private readonly platform = inject(PlatformConfig);

  /** Never fails: whoever signs in can do without notifications. */
  async register(): Promise<void> {
    try {
      const device = await this.device.device();
      if (this.platform.tenant && device?.notificationToken) await this.client.registerDevice(device);
    } catch {
      // The next sign-in registers it.
    }
  }
}
