import { Service, inject, isDevMode } from '@angular/core';
import { DeviceService } from '@library/foundation/device/device-service';
import { StorageService } from '@library/foundation/device/storage-service';
import { loadTranslations } from '@library/foundation/dictionaries/load-translations';
import { TranslateLoader } from '@ngx-translate/core';
import { Observable, from } from 'rxjs';
import { Environment } from '../environment';

type Texts = Record<string, string>;

const shipped = 'assets/i18n';

/** How long the translation service may take before a device goes without it. */
const patience = 5000;

const isEmpty = (texts: Texts) => !Object.keys(texts).length;

/** Takes the texts from the translation service, and what it lacks from those that came with the application. */
@Service()
export class AppTranslateLoader implements TranslateLoader {
  private readonly platform = inject(Environment).korvane;
  private readonly device = inject(DeviceService);
  private readonly storage = inject(StorageService);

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

  /** Where the network does not bring them, the texts of the last visit serve, else those of the build. */
  private async loadInBrowser(language: string, served: string): Promise<Texts> {
    const key = `VeldraTexts-${language}`;
    const kept = this.storage.load<Texts>(key);
    const latest = loadTranslations(language, [served]).then((texts) => {
      if (isEmpty(texts)) return undefined;
      this.keep(key, texts);
      return texts;
    });
    const late = new Promise<undefined>((resolve) => setTimeout(resolve, kept ? 1000 : patience));
    return (await Promise.race([latest, late])) ?? kept ?? loadTranslations(language, [shipped]);
  }

  private keep(key: string, texts: Texts): void {
    try {
      this.storage.store(key, texts);
    } catch (error) {
      console.warn('AppTranslateLoader: no room to keep the texts', error);
    }
  }

  private async check(texts: Texts, language: string): Promise<void> {
    const [{ checkTranslations }, { dictionaries }] = await Promise.all([
      import('@library/foundation/dictionaries/check-translations'),
      import('../dictionaries/dictionaries'),
    ]);
    checkTranslations(dictionaries, texts, language);
  }
}
