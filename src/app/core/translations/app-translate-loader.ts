import { Service, inject, isDevMode } from '@angular/core';
import { DeviceService } from '@library/foundation/device/device-service';
import { loadTranslations } from '@library/foundation/dictionaries/load-translations';
import { TranslateLoader } from '@ngx-translate/core';
import { Observable, from } from 'rxjs';
import { Environment } from '../environment';

type Texts = Record<string, string>;

const shipped = 'assets/i18n';

/** How long the translation service may take before a device goes without it. */
const patience = 5000;

/** Takes the texts from the translation service, and what it lacks from those that came with the application. */
@Service()
export class AppTranslateLoader implements TranslateLoader {
  private readonly platform = inject(Environment).korvane;
  private readonly device = inject(DeviceService);

  getTranslation(language: string): Observable<Texts> {
    return from(this.load(language));
  }

  private async load(language: string): Promise<Texts> {
    const { translationsUrl, appId } = this.platform;
    const served = `${translationsUrl}/${appId}`;
    const texts = await (this.device.isNative()
      ? this.loadOnDevice(language, served)
      : this.loadInBrowser(language, served));
    if (isDevMode()) void this.check(texts, language);
    return texts;
  }

  /** The application has to start without a network, and also with one that swallows everything. */
  private loadOnDevice(language: string, served: string): Promise<Texts> {
    const late = new Promise((resolve) => setTimeout(resolve, patience));
    return Promise.race([
      loadTranslations(language, [served, shipped]),
      late.then(() => loadTranslations(language, [shipped])),
    ]);
  }

  /** The shipped texts cost another request here, so that they wait until they are needed. */
  private async loadInBrowser(language: string, served: string): Promise<Texts> {
    const texts = await loadTranslations(language, [served]);
    return Object.keys(texts).length ? texts : loadTranslations(language, [shipped]);
  }

  private async check(texts: Texts, language: string): Promise<void> {
    const [{ checkTranslations }, { dictionaries }] = await Promise.all([
      import('@library/foundation/dictionaries/check-translations'),
      import('../dictionaries/dictionaries'),
    ]);
    checkTranslations(dictionaries, texts, language);
  }
}
