/*
 * Keeps at most one browser of the plug-in open and passes on the addresses it begins to load.
 * Both `open` and `clearCache` go through `replace`, which closes the former browser and remembers
 * the new one, until `close`, an `exit` event or the end of the clearing drops it. Without the
 * plug-in `open` does nothing, while `clearCache` rejects once its patience is over.
 */
import { Service, inject } from '@angular/core';
import { WindowWrapper } from '@library/foundation/device/window-wrapper';
import { Subject } from 'rxjs';
import { AppDeviceService } from './app-device-service';

type BrowserEvent = 'loadstart' | 'exit';

interface InAppBrowser {
  addEventListener(event: BrowserEvent, listener: (event: { url: string }) => void): void;
  close(): void;
}

interface InAppBrowserPlugin {
  open(url: string, target: string, options: string): InAppBrowser;
}

const androidOptions =
  'toolbarcolor=#ffffff,hideurlbar=yes,hidenavigationbuttons=yes,lefttoright=yes,zoom=no,location=yes,hardwareback=no';
const otherOptions =
  'toolbartranslucent=false,toolbarposition=top,toolbarcolor=#ffffff,hidenavigationbuttons=yes,lefttoright=yes,location=no';

/** How long the plug-in may take to empty its cache. */
const patience = 5000;

/** Shows an identity provider over the native application. */
@Service()
export class InAppBrowserService {
  /** Every address that the open browser begins to load. */
  readonly loadStart = new Subject<string>();

  private readonly window = inject(WindowWrapper) as WindowWrapper & {
    cordova?: { InAppBrowser?: InAppBrowserPlugin };
  };
  private readonly device = inject(AppDeviceService);
  private browser?: InAppBrowser;

  get isAvailable(): boolean {
    return !!this.plugin;
  }

  open(url: string): void {
    const browser = this.replace(url, '_blank', this.options);
    // This `url` is the event's and hides the argument: redirects are reported too, not just the
    // address asked for.
    browser?.addEventListener('loadstart', ({ url }) => this.loadStart.next(url));
    browser?.addEventListener('exit', () => this.forget(browser));
  }

  close(): void {
    this.browser?.close();
    this.browser = undefined;
  }

  /** Signs the user out at every provider: its cookies would let the next user in without a question. */
  clearCache(): Promise<void> {
    const browser = this.replace('', '_blank', `${this.options},clearcache=true,hidden=yes`);
    return new Promise((resolve, reject) => {
      // Runs for whichever comes first, the first `loadstart` or the timer. It may read `timer`,
      // declared below it, because neither calls it before that is set. Should both come, the
      // second settles nothing, since a promise keeps its first outcome.
      const finish = (settle: () => void) => {
        clearTimeout(timer);
        browser?.close();
        this.forget(browser);
        settle();
      };
      const timer = setTimeout(() => finish(() => reject(new Error('InAppBrowser Timeout'))), patience);
      browser?.addEventListener('loadstart', () => finish(resolve));
    });
  }

  private replace(...args: Parameters<InAppBrowserPlugin['open']>): InAppBrowser | undefined {
    if (this.browser) {
      console.warn('InAppBrowser Already Open...closing old one');
      this.close();
    }
    return (this.browser = this.plugin?.open(...args));
  }

  /**
   * Compares first, since the `exit` of a replaced browser may arrive late: when B has followed A,
   * A's event must not drop B, or `close` would no longer reach it.
   */
  private forget(browser?: InAppBrowser): void {
    if (this.browser === browser) this.browser = undefined;
  }

  private get plugin(): InAppBrowserPlugin | undefined {
    return this.window.cordova?.InAppBrowser;
  }

  private get options(): string {
    return this.device.isNativeAndroid() ? androidOptions : otherOptions;
  }
}
