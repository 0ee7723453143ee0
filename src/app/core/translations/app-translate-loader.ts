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

const keyOf = (language: string) => `VeldraTexts-${language}`;
const isEmpty = (texts: Texts) => !Object.keys(texts).length;

/** Takes the texts from the translation service, and what it lacks from those that came with the application. */
@Service()
export class AppTranslateLoader implements TranslateLoader {
  private readonly platform = inject(Environment).korvane;
  private readonly device = inject(DeviceService);
  private readonly storage = inject(StorageService);
  private readonly loaded = new Map<string, Texts>();

  getTranslation(language: string): Observable<Texts> {
    return from(this.load(language));
  }

  /** The texts of a language with those that the service lacks, which came with the application. */
  async complete(language: string): Promise<Texts> {
    const texts = { ...(await loadTranslations(language, [shipped])), ...this.loaded.get(language) };
    this.keep(language, texts);
    return texts;
  }

  private async load(language: string): Promise<Texts> {
    const { translationsUrl, appId } = this.platform;
    const served = `${translationsUrl}/${appId}`;
    const texts = await (this.device.isNative()
      ? this.loadOnDevice(language, served)
      : this.loadInBrowser(language, served));
    this.loaded.set(language, texts);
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
    const kept = this.storage.load<Texts>(keyOf(language));
    const latest = loadTranslations(language, [served]).then((texts) => {
      if (isEmpty(texts)) return undefined;
      const all = { ...kept, ...texts };
      this.keep(language, all);
      return all;
    });
    const late = new Promise<undefined>((resolve) => setTimeout(resolve, kept ? 1000 : patience));
    return (await Promise.race([latest, late])) ?? kept ?? loadTranslations(language, [shipped]);
  }

  private keep(language: string, texts: Texts): void {
    try {
      this.storage.store(keyOf(language), texts);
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
