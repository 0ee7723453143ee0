import { Service, inject } from '@angular/core';
import { WindowWrapper } from './window-wrapper';

/** Tells what kind of device and shell the application runs on. */
@Service()
export class DeviceService {
  protected readonly window = inject(WindowWrapper);

  /** Whether the device's own pickers serve better than ours. */
  useNativeInput(): boolean {
    return this.isAndroid() || this.isIosMobile();
  }

  isAndroid(): boolean {
    return /android/i.test(this.userAgent);
  }

  isIosMobile(): boolean {
    return /iphone|ipad/i.test(this.userAgent) || this.isDisguisedIpad();
  }

  isSafari(): boolean {
    return !this.isAndroid() && /Version\/[\d.]+.*Safari/.test(this.userAgent);
  }

  isNative(): boolean {
    return this.window.Capacitor?.isNativePlatform() ?? false;
  }

  /** "android", "ios" or "web". */
  getPlatform(): string {
    return this.window.Capacitor?.getPlatform() ?? 'web';
  }

  // iPads ask for desktop pages and call themselves Macintosh; no Mac has a touch screen.
  private isDisguisedIpad(): boolean {
    return /macintosh/i.test(this.userAgent) && this.window.navigator.maxTouchPoints > 1;
  }

  private get userAgent(): string {
    return this.window.navigator.userAgent;
  }
}
