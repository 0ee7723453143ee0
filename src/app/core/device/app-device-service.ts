import { DOCUMENT, Service, inject } from '@angular/core';
import { Router } from '@angular/router';
import { DeviceService } from '@library/foundation/device/device-service';
import { Subject } from 'rxjs';
import { completeRegistrationSegment, externalLinkSegment, passwordChangeSegment } from '../route-segments';
import { NativePlugins } from './native-plugins';

/** A device as it is registered for notifications. */
export interface DeviceRecord {
  id: string;
  name?: string;
  os: string;
  osVersion: string;
  manufacturer: string;
  model: string;
  notificationToken?: string;
}

/** The device with what only the native wrapper offers; a browser answers nothing. */
@Service()
export class AppDeviceService extends DeviceService {
  /** The application went to the background. */
  readonly pause = new Subject<void>();
  /** It came back, after so many milliseconds. */
  readonly resume = new Subject<number>();
  /** Under which notifications reach the device. */
  notificationToken?: string;

  private readonly document = inject(DOCUMENT);
  private readonly router = inject(Router);
  private readonly plugins = inject(NativePlugins);
  private pausedAt = NaN;

  constructor() {
    super();
    if (!this.isNative()) return;
    // On iOS the web view is still frozen while the events are delivered.
    this.document.addEventListener('pause', () => setTimeout(() => this.onPause()));
    this.document.addEventListener('resume', () => setTimeout(() => this.onResume()));
    void this.setTextZoom();
  }

  async device(): Promise<DeviceRecord | null> {
    const found = await this.plugins.use('Device', (device) =>
      Promise.all([device.getId(), device.getInfo()]),
    );
    if (!found) return null;
    const [{ identifier: id }, { name, operatingSystem, osVersion, manufacturer, model }] = found;
    const os = nativeOsName(operatingSystem);
    return { id, name, os, osVersion, manufacturer, model, notificationToken: this.notificationToken };
  }

  isNativeAndroid(): boolean {
    return this.getPlatform() === 'android';
  }

  isNativeIos(): boolean {
    return this.getPlatform() === 'ios';
  }

  async hideSplashScreen(): Promise<void> {
    await this.plugins.use('SplashScreen', (screen) => screen.hide());
  }

  /** Opens the links that the system hands to the application. */
  async initDeepLinks(): Promise<void> {
    await this.plugins.use('App', (app) =>
      app.addListener('appUrlOpen', ({ url }) => {
        const path = toOpenedPath(url);
        if (path) void this.router.navigateByUrl(path);
      }),
    );
  }

  /** The layout follows the system's text size by itself, so that the web view must not zoom too. */
  private async setTextZoom(): Promise<void> {
    await this.plugins.use('TextZoom', async (zoom) => {
      // There the plug-in has no native part for it.
      if (this.isNativeIos()) this.document.body.style.setProperty('-webkit-text-size-adjust', '100%');
      else await zoom.set({ value: 1 });
      const { value } = await zoom.getPreferred();
      this.document.documentElement.style.fontSize = `${16 * value}px`;
    });
  }

  private onPause(): void {
    this.pausedAt = Date.now();
    this.pause.next();
  }

  private onResume(): void {
    this.resume.next(Date.now() - this.pausedAt);
  }
}

export const nativeOsName = (name: string) =>
  name === 'ios' ? 'iOS' : name.charAt(0).toUpperCase() + name.slice(1);

/** What follows scheme and host, when the application opens it for others; the rest keeps its encoding. */
export function toOpenedPath(url: string): string | undefined {
  const path = url.replace(/^[a-z][\w+.-]*:\/\/[^/?#]*/i, '');
  const [, first] = path.split(/[/?#]/);
  const isOpened = [externalLinkSegment, passwordChangeSegment, completeRegistrationSegment].includes(first);
  return isOpened ? path : undefined;
}
