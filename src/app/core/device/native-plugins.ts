import { Service, inject } from '@angular/core';
import { DeviceService } from '@library/foundation/device/device-service';

/** What we use of each plug-in of the native wrapper, by the name under which the wrapper knows it. */
export interface NativePluginApis {
  App: {
    addListener(event: 'appUrlOpen', listener: (opened: { url: string }) => void): Promise<unknown>;
  };
  Device: {
    getId(): Promise<{ identifier: string }>;
    getInfo(): Promise<NativeDeviceInfo>;
  };
  Haptics: {
    vibrate(options: { duration: number }): Promise<void>;
  };
  PushNotifications: {
    /** "granted", or why not. */
    requestPermissions(): Promise<{ receive: string }>;
    register(): Promise<void>;
    addListener<Name extends keyof PushEvents>(
      event: Name,
      listener: (event: PushEvents[Name]) => void,
    ): Promise<unknown>;
  };
  SplashScreen: {
    hide(): Promise<void>;
  };
  TextZoom: {
    set(zoom: { value: number }): Promise<void>;
    getPreferred(): Promise<{ value: number }>;
  };
}

export interface PushEvents {
  /** With the token under which notifications reach the device. */
  registration: { value: string };
  registrationError: unknown;
  /** While the application is open. */
  pushNotificationReceived: PushPayload;
  pushNotificationActionPerformed: { notification: PushPayload };
}

export interface PushPayload {
  title?: string;
  body?: string;
  /** Whatever the sender has put there. */
  data?: Record<string, unknown>;
}

export interface NativeDeviceInfo {
  name?: string;
  operatingSystem: string;
  osVersion: string;
  manufacturer: string;
  model: string;
}

/** The one way to the native wrapper; the bridge loads with the first call, and never in a browser. */
@Service()
export class NativePlugins {
  private readonly device = inject(DeviceService);
  private readonly registered = new Map<string, unknown>();

  /** Answers nothing in a browser, and in a wrapper that lacks the plug-in. */
  async use<Name extends keyof NativePluginApis, Result>(
    name: Name,
    work: (plugin: NativePluginApis[Name]) => Promise<Result>,
  ): Promise<Result | undefined> {
    if (!this.device.isNative()) return undefined;
    const { Capacitor, registerPlugin } = await import('@capacitor/core');
    if (!Capacitor.isPluginAvailable(name)) return undefined;
    // A plug-in answers to every name, also to "then": whoever awaited one would wait for ever.
    if (!this.registered.has(name)) this.registered.set(name, registerPlugin(name));
    return work(this.registered.get(name) as NativePluginApis[Name]);
  }
}
