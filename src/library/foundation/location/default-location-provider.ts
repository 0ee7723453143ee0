import type { TranslateService } from '@ngx-translate/core';
import { SystemPrompts } from '../device/system-prompts';
import { KnError } from '@sdk';
import type { WindowWrapper } from '../device/window-wrapper';
import { CommonTK } from '../dictionaries/common';
import type { LocatedPosition, LocationProvider } from './location-provider';
import { LocationProviderType } from './location-provider-type';

/** The native wrapper's geolocation plug-in answers like the browser, and fails with codes of its own. */
interface GeolocationPlugin {
  getCurrentPosition(options: PositionOptions): Promise<GeolocationPosition>;
}

const options: PositionOptions = { enableHighAccuracy: true, timeout: 15_000, maximumAge: 0 };

const refused = CommonTK.DetectLocationErrorPermissionDenied;
const unavailable = CommonTK.DetectLocationErrorPositionUnavailable;
const late = CommonTK.DetectLocationErrorDetectTimedOut;

/** By the codes of browsers, and of the plug-in, which also tells what the device has switched off. */
const messages: Record<string, string> = {
  1: refused,
  2: unavailable,
  3: late,
  'OS-PLUG-GLOC-0003': refused,
  'OS-PLUG-GLOC-0007': unavailable,
  'OS-PLUG-GLOC-0008': refused,
  'OS-PLUG-GLOC-0009': unavailable,
  'OS-PLUG-GLOC-0010': late,
  'OS-PLUG-GLOC-0017': unavailable,
};

/** Finds the device, and nothing else. */
export class DefaultLocationProvider implements LocationProvider {
  readonly type: LocationProviderType = LocationProviderType.Korvane;

  constructor(
    protected readonly translate: TranslateService,
    protected readonly window: WindowWrapper,
  ) {}

  async locate(): Promise<LocatedPosition> {
    try {
      const find = () => this.getDevicePosition();
      const { coords } = await ((await this.isPermitted()) ? find() : SystemPrompts.during(find));
      const { latitude, longitude } = coords;
      return { lat: roundCoordinate(latitude), lng: roundCoordinate(longitude), zoom: 15 };
    } catch (error) {
      console.warn('DEVICE LOCATION ERROR: ', error);
      const { code = 0 } = (error ?? {}) as { code?: number | string };
      throw new KnError(this.translate.instant(messages[code] ?? CommonTK.DetectLocationErrorUnknown));
    }
  }

  /** Then the system asks nothing, and whoever turns away during the search has left the page. */
  private async isPermitted(): Promise<boolean> {
    const permission = this.window.navigator.permissions?.query({ name: 'geolocation' });
    return (await permission?.catch(() => undefined))?.state === 'granted';
  }

  private async getDevicePosition(): Promise<GeolocationPosition> {
    const native = this.window.Capacitor;
    if (native?.isNativePlatform() && native.isPluginAvailable('Geolocation')) {
      await import('@capacitor/core'); // completes the wrapper's global object
      return native.registerPlugin<GeolocationPlugin>('Geolocation').getCurrentPosition(options);
    }
    return new Promise((resolve, reject) =>
      this.window.navigator.geolocation.getCurrentPosition(resolve, reject, options),
    );
  }
}

/** Five decimals are about a metre. */
export const roundCoordinate = (degrees: number) => Math.round(degrees * 1e5) / 1e5;
