import { Service, inject, isDevMode } from '@angular/core';
import { DeviceService } from '@library/foundation/device/device-service';
import { loadTranslations } from '@library/foundation/dictionaries/load-translations';
import { TranslateLoader } from '@ngx-translate/core';
import { Observable, from } from 'rxjs';
import { Environment } from '../environment';

type Texts = Record<string, string>;

const shipped = 'assets/i18n';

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
    const texts = await loadTranslations(language, this.device.isNative() ? [served, shipped] : [served]);
    // In a browser the shipped texts cost another request, so that they wait until they are needed.
    const isComplete = this.device.isNative() || Object.keys(texts).length > 0;
    const result = isComplete ? texts : await loadTranslations(language, [shipped]);
    if (isDevMode()) void this.check(result, language);
    return result;
  }

  private async check(texts: Texts, language: string): Promise<void> {
    const [{ checkTranslations }, { dictionaries }] = await Promise.all([
      import('@library/foundation/dictionaries/check-translations'),
      import('../dictionaries/dictionaries'),
    ]);
    checkTranslations(dictionaries, texts, language);
  }
}
