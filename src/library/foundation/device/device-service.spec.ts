/*
 * Gives the service an invented browser and checks which devices it recognises from the user agent
 * and the number of touch points. The expected use of native inputs follows from the same
 * findings: Android and iOS have it, a Mac does not.
 */
import { TestBed } from '@angular/core/testing';
import { DeviceService } from './device-service';
import { WindowWrapper } from './window-wrapper';

/**
 * This text names Safari too, yet must not count as Safari.
 */
const chromeOnAndroid =
  'Mozilla/5.0 (Linux; Android 14; Pixel 8) AppleWebKit/537.36 (KHTML, like Gecko) Version/4.0 Chrome/120.0 Mobile Safari/537.36';
/**
 * Serves for the Mac and the current iPad alike, which only the touch points tell apart: 0 against
 * 5.
 */
const safariOnMac =
  'Mozilla/5.0 (Macintosh; Intel Mac OS X 10_15_7) AppleWebKit/605.1.15 (KHTML, like Gecko) Version/17.1 Safari/605.1.15';
const safariOnIpad =
  'Mozilla/5.0 (iPad; CPU OS 12_5 like Mac OS X) AppleWebKit/605.1.15 (KHTML, like Gecko) Version/12.1 Mobile/15E148 Safari/604.1';

describe('DeviceService', () => {
  it.each([
    { device: 'an Android phone', userAgent: chromeOnAndroid, maxTouchPoints: 5, is: ['android'] },
    { device: 'a Mac', userAgent: safariOnMac, maxTouchPoints: 0, is: ['safari'] },
    { device: 'an older iPad', userAgent: safariOnIpad, maxTouchPoints: 5, is: ['ios', 'safari'] },
    { device: 'a current iPad', userAgent: safariOnMac, maxTouchPoints: 5, is: ['ios', 'safari'] },
  ])('recognises $device', ({ userAgent, maxTouchPoints, is }) => {
    const window = { navigator: { userAgent, maxTouchPoints } };
    TestBed.configureTestingModule({ providers: [{ provide: WindowWrapper, useValue: window }] });
    const device = TestBed.inject(DeviceService);
    const found = { android: device.isAndroid(), ios: device.isIosMobile(), safari: device.isSafari() };
    // Keeps the names of what holds in the order android, ios, safari, which the expected lists
    // must follow.
    expect(Object.entries(found).flatMap(([name, holds]) => (holds ? [name] : []))).toEqual(is);
    expect(device.useNativeInput()).toBe(found.android || found.ios);
    // Even a phone counts as web while the page runs in a plain browser.
    expect([device.isNative(), device.getPlatform()]).toEqual([false, 'web']);
  });
});
