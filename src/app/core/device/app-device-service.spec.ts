/*
 * Covers the turning of links into routes, and what the device service answers in a browser and in
 * a native application. The native tests put an object in place of `NativePlugins` whose `use`
 * hands a fake plug-in to the work. They spy on the prototype before the service is injected,
 * because its constructor already asks `isNative` and starts the text zoom without waiting for it.
 * Hence the font size is polled, and then reset on the document that the tests share.
 */
import { TestBed } from '@angular/core/testing';
import { firstValueFrom } from 'rxjs';
import { startCore } from '../testing/start-core';
import { AppDeviceService, nativeOsName, toOpenedPath } from './app-device-service';
import { NativePlugins } from './native-plugins';

// The first segment after the host decides: `/n/5` gives `n`, which is not opened, and a bare host
// gives no segment at all. Nothing is decoded, so `%2B` stays as it is and a lone `%` cannot
// throw.
it.each([
  ['korvane://localhost/e/acme/7/n/5?x=a%2Bb', '/e/acme/7/n/5?x=a%2Bb'],
  ['https://app.example/password-change?tenant=acme&token=50%', '/password-change?tenant=acme&token=50%'],
  ['https://app.example:8443/complete-registration?token=1', '/complete-registration?token=1'],
  ['https://app.example/n/5', undefined],
  ['https://app.example/elsewhere', undefined],
  ['https://app.example', undefined],
])('opens from %s the route %s', (url, path) => {
  expect(toOpenedPath(url)).toBe(path);
});

it('knows no device in a browser', async () => {
  startCore();
  const device = TestBed.inject(AppDeviceService);
  expect(await device.device()).toBeNull();
  expect([device.isNativeAndroid(), device.isNativeIos()]).toEqual([false, false]);
  expect(['ios', 'android'].map(nativeOsName)).toEqual(['iOS', 'Android']);
});

it('has texts as large as an iPhone’s user likes them, where the plug-in can only tell the size', async () => {
  // A call of `set` would reject and end the work before the font size is written, so the 24px (16
  // × 1.5) also prove that iOS skips it.
  const set = vi.fn().mockRejectedValue(new Error('TextZoom.set() is not implemented on ios'));
  const zoom = { set, getPreferred: async () => ({ value: 1.5 }) };
  const use = (_name: string, work: (plugin: unknown) => unknown) => work(zoom);
  startCore({ providers: [{ provide: NativePlugins, useValue: { use } }] });
  vi.spyOn(AppDeviceService.prototype, 'isNative').mockReturnValue(true);
  vi.spyOn(AppDeviceService.prototype, 'isNativeIos').mockReturnValue(true);
  TestBed.inject(AppDeviceService);
  await expect.poll(() => document.documentElement.style.fontSize).toBe('24px');
  document.documentElement.style.fontSize = '';
});

it('follows the native application', async () => {
  const zoom = { set: vi.fn(), getPreferred: async () => ({ value: 1.25 }) };
  const info = { name: 'Pixel', operatingSystem: 'android', osVersion: '16', manufacturer: 'G', model: '10' };
  const plugins = {
    TextZoom: zoom,
    Device: { getId: async () => ({ identifier: 'abc' }), getInfo: async () => info },
  };
  const use = (name: keyof typeof plugins, work: (plugin: unknown) => unknown) => work(plugins[name]);
  startCore({ providers: [{ provide: NativePlugins, useValue: { use } }] });
  vi.spyOn(AppDeviceService.prototype, 'isNative').mockReturnValue(true);

  const device = TestBed.inject(AppDeviceService);
  await expect.poll(() => document.documentElement.style.fontSize).toBe('20px');
  document.documentElement.style.fontSize = '';
  expect(zoom.set).toHaveBeenCalledWith({ value: 1 });

  device.notificationToken = 'token';
  // The record carries `os` in its place, spelled by `nativeOsName`.
  const { operatingSystem: _, ...known } = info;
  expect(await device.device()).toEqual({ ...known, id: 'abc', os: 'Android', notificationToken: 'token' });

  const pauses: number[] = [];
  device.resume.subscribe((milliseconds) => pauses.push(milliseconds));
  // Subscribes before the event is dispatched, as a subject repeats nothing for those who come
  // late.
  const paused = firstValueFrom(device.pause);
  document.dispatchEvent(new Event('pause'));
  await paused;
  await new Promise((resolve) => setTimeout(resolve, 30));
  document.dispatchEvent(new Event('resume'));
  await expect.poll(() => pauses).toHaveLength(1);
  // The wait of 30 ms leaves room for imprecise timers. A resume without a pause before it would
  // give NaN, which fails here too.
  expect(pauses[0]).toBeGreaterThan(10);
});
