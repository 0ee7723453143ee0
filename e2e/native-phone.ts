import type { Page } from '@playwright/test';

interface NativeWindow {
  listeners: Map<string, (event: unknown) => void>;
}

const answers = {
  App: {},
  Device: {
    getId: { identifier: 'phone-1' },
    getInfo: {
      name: 'Site phone',
      operatingSystem: 'android',
      osVersion: '16',
      manufacturer: 'M',
      model: '1',
    },
  },
  Geolocation: { getCurrentPosition: { error: { code: 'OS-PLUG-GLOC-0003' } } },
  PushNotifications: { checkPermissions: { receive: 'granted' }, register: {} },
};

/** What the phone's own buttons take from the lower edge of the page, in pixels. */
export const buttonsHeight = 48;

/**
 * Lets the page believe that it runs in the native wrapper of a phone, which lays its buttons over the page. Its user
 * has allowed notifications, and refuses to tell the location.
 */
export async function playPhone(page: Page): Promise<void> {
  await page.addInitScript((answers) => {
    const listeners: NativeWindow['listeners'] = new Map();
    const toHeader = ([name, methods]: [string, object]) => ({
      name,
      methods: [
        ...Object.keys(methods).map((name) => ({ name, rtype: 'promise' })),
        { name: 'addListener', rtype: 'callback' },
      ],
    });
    const Capacitor = {
      isNativePlatform: () => true,
      getPlatform: () => 'android',
      PluginHeaders: Object.entries(answers).map(toHeader),
      nativePromise: async (plugin: keyof typeof answers, method: string) => {
        if (method === 'register') listeners.get('registration')!({ value: 'push-token' });
        const answer = (answers[plugin] as Record<string, object>)[method];
        if ('error' in answer) throw answer.error;
        return answer;
      },
      nativeCallback: async (
        _plugin: string,
        _method: string,
        { eventName }: { eventName: string },
        listener: (event: unknown) => void,
      ) => {
        listeners.set(eventName, listener);
        return eventName;
      },
    };
    // The bridge's own script looks for this object to tell where it runs.
    Object.assign(window, { Capacitor, androidBridge: {}, listeners });
  }, answers);
  await page.addInitScript((height) => {
    const cover = () => document.documentElement.style.setProperty('--kn-safe-bottom', `${height}px`);
    addEventListener('DOMContentLoaded', cover);
  }, buttonsHeight);
}

/** As soon as the application listens. */
async function send(page: Page, name: string, event: object): Promise<void> {
  const call = ([name, event]: [string, object]) => {
    const listener = (window as unknown as NativeWindow).listeners.get(name);
    listener?.(event);
    return !!listener;
  };
  await page.waitForFunction(call, [name, event] as [string, object]);
}

/** The phone keeps until the application listens what was tapped to start it. */
export async function notify(page: Page, data: object, isTapped = false): Promise<void> {
  const notification = { title: 'Crane 4', body: 'An incident was reported.', data };
  if (isTapped) await send(page, 'pushNotificationActionPerformed', { notification });
  else await send(page, 'pushNotificationReceived', notification);
}

/** Somebody taps a link in an e-mail: the application goes there as it stands. */
export const followLink = (page: Page, path: string) =>
  send(page, 'appUrlOpen', { url: `https://veldra.example${path}` });
