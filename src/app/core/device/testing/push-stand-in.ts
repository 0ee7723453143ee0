/*
 * Plays the push plug-in for tests, with one subject through which the events of every name pass.
 * `provideNativePlugins` puts it, or other fakes, behind `NativePlugins.use`, so that the tested
 * code takes its usual way to them.
 */
import { Provider } from '@angular/core';
import { Subject } from 'rxjs';
import type { PermissionState } from '@capacitor/core';
import type { ActionPerformed, RegistrationError, Token } from '@capacitor/push-notifications';
import { NativePluginApis, NativePlugins, PushPayload } from '../native-plugins';

type PushPlugin = NativePluginApis['PushNotifications'];

interface PushEvents {
  registration: Token;
  registrationError: RegistrationError;
  pushNotificationReceived: PushPayload;
  pushNotificationActionPerformed: Pick<ActionPerformed, 'notification'>;
}

/** Plays the plug-in that brings notifications to the device. */
export class PushStandIn implements PushPlugin {
  private readonly events = new Subject<{ name: string; event: unknown }>();

  /** What the user answers to the request for permission, and has answered before. */
  constructor(
    private readonly receive: PermissionState = 'granted',
    private readonly known: PermissionState = 'prompt',
  ) {}

  async checkPermissions() {
    return { receive: this.known };
  }

  async requestPermissions() {
    return { receive: this.receive };
  }

  /**
   * Answers with the token during the call itself. The subject keeps nothing, so a listener added
   * afterwards misses it.
   */
  async register() {
    this.emit('registration', { value: 'token' });
  }

  /**
   * Subscribes before its promise resolves. The parameter type `never` lets listeners of every
   * event type fit, and the name decides which events reach them; `remove` ends this one
   * subscription only.
   */
  async addListener(name: keyof PushEvents, listener: (event: never) => void) {
    const listening = this.events.subscribe((sent) => sent.name === name && listener(sent.event as never));
    return { remove: async () => listening.unsubscribe() };
  }

  emit<Name extends keyof PushEvents>(name: Name, event: PushEvents[Name]): void {
    this.events.next({ name, event });
  }
}

/** A native wrapper with these plug-ins only. */
export function provideNativePlugins(plugins: Partial<NativePluginApis>): Provider {
  // A plug-in that was not given yields undefined and its work is not run, just as `NativePlugins`
  // answers for one that the wrapper lacks.
  const use = async <Name extends keyof NativePluginApis>(
    name: Name,
    work: (plugin: NativePluginApis[Name]) => unknown,
  ) => plugins[name] && work(plugins[name]);
  return { provide: NativePlugins, useValue: { use } };
}
