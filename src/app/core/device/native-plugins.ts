import { Service, inject } from '@angular/core';
import type { AppPlugin } from '@capacitor/app';
import type { DevicePlugin } from '@capacitor/device';
import type { HapticsPlugin } from '@capacitor/haptics';
import type { PushNotificationSchema, PushNotificationsPlugin } from '@capacitor/push-notifications';
import type { SplashScreenPlugin } from '@capacitor/splash-screen';
import type { TextZoomPlugin } from '@capacitor/text-zoom';
import { DeviceService } from '@library/foundation/device/device-service';

/** What we use of each plug-in of the native wrapper, by the name under which the wrapper knows it. */
export interface NativePluginApis {
  App: Pick<AppPlugin, 'addListener'>;
  Device: Pick<DevicePlugin, 'getId' | 'getInfo'>;
  Haptics: Pick<HapticsPlugin, 'vibrate'>;
  PushNotifications: Pick<
    PushNotificationsPlugin,
    'checkPermissions' | 'requestPermissions' | 'register' | 'addListener'
  >;
  SplashScreen: Pick<SplashScreenPlugin, 'hide'>;
  /** On iOS nothing but `getPreferred` is native. */
  TextZoom: Pick<TextZoomPlugin, 'getPreferred' | 'set'>;
}

/** Senders leave out whatever they like. */
export type PushPayload = Partial<PushNotificationSchema>;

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
