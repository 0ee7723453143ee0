import { DOCUMENT, Service, inject } from '@angular/core';
import { Config } from '@app/core/config/app-config';
import { readEnvironment } from '@app/core/read-environment';
import { DeviceService } from '@library/foundation/device/device-service';
import { WindowWrapper } from '@library/foundation/device/window-wrapper';
import gt from 'semver/functions/gt';

/** Finds out whether a newer build can be had at this moment. */
@Service()
export class NewBuild {
  private readonly config = inject(Config);
  private readonly device = inject(DeviceService);
  private readonly document = inject(DOCUMENT);
  private readonly window = inject(WindowWrapper);

  /** In a browser a reload then brings it; natively there is a network for the way to the store. */
  async isAvailable(): Promise<boolean> {
    try {
      if (this.device.isNative()) {
        await fetch(this.config.korvane.baseUrl, { mode: 'no-cors' });
        return true;
      }
      const cache = 'no-store';
      const answer = await fetch(this.document.baseURI, { cache });
      const page = new DOMParser().parseFromString(await answer.text(), 'text/html');
      const { version } = await readEnvironment(page, cache);
      return gt(version, this.config.version) && (await this.isKept());
    } catch {
      return false;
    }
  }

  /** The service worker answers for a slow network: until it has the new build, a reload could bring the old one. */
  private async isKept(): Promise<boolean> {
    const registration = await this.window.navigator.serviceWorker?.getRegistration();
    if (!registration?.active) return true;
    await registration.update();
    const worker = registration.installing ?? registration.waiting;
    if (!worker) return true;
    return new Promise((resolve) => {
      const tell = () => {
        if (['activated', 'redundant'].includes(worker.state)) resolve(worker.state === 'activated');
      };
      worker.addEventListener('statechange', tell);
      tell();
    });
  }
}
