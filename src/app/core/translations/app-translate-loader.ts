import { Service, inject, isDevMode } from '@angular/core';
import { DeviceService } from '@library/foundation/device/device-service';
import { StorageService } from '@library/foundation/device/storage-service';
import { loadTranslations } from '@library/foundation/dictionaries/load-translations';
import { TranslateLoader } from '@ngx-translate/core';
import { patience } from '@sdk';
import { Observable, from } from 'rxjs';
import { Environment } from '../environment';
import { waitAtMost } from '../wait-at-most';

type Texts = Record<string, string>;

const shipped = 'assets/i18n';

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
    const own = await loadTranslations(language, [shipped]);
    const served = this.loaded.get(language);
    const texts = { ...own, ...served };
    // Where the service has none, those of the build serve at each start.
    if (served) this.keep(language, texts);
    return texts;
  }

  /**
   * The texts of the last visit serve at once, and what was published since counts from the next start on. Where the
   * network brings none, those of the build serve.
   */
  private async load(language: string): Promise<Texts> {
    const kept = this.storage.load<Texts>(keyOf(language));
    if (kept) this.loaded.set(language, kept);
    const latest = this.loadLatest(language);
    const texts =
      kept ??
      (await waitAtMost(patience.dispensable, latest)) ??
      (await loadTranslations(language, [shipped]));
    if (isDevMode()) void this.check(texts, language);
    return texts;
  }

  private async loadLatest(language: string): Promise<Texts | undefined> {
    const { translationsUrl, appId } = this.platform;
    const [served, own] = await Promise.all([
      loadTranslations(language, [`${translationsUrl}/${appId}`]),
      // The native application has them at hand, and a new build may have corrected those of the last visit.
      this.device.isNative() || this.loaded.has(language) ? loadTranslations(language, [shipped]) : {},
    ]);
    if (isEmpty(served)) return undefined;
    // Meanwhile the build may have completed those of the last visit.
    const texts = { ...this.loaded.get(language), ...own, ...served };
    this.keep(language, texts);
    return texts;
  }

  private keep(language: string, texts: Texts): void {
    this.loaded.set(language, texts);
    this.storage.store(keyOf(language), texts);
  }

  private async check(texts: Texts, language: string): Promise<void> {
    const [{ checkTranslations }, { dictionaries }] = await Promise.all([
      import('@library/foundation/dictionaries/check-translations'),
      import('../dictionaries/dictionaries'),
    ]);
    checkTranslations(dictionaries, texts, language);
  }
}
