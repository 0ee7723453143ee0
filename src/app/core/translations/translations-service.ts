import { DOCUMENT, Service, inject } from '@angular/core';
import { writeDatesIn } from '@library/foundation/dates/date-language';
import { StorageService } from '@library/foundation/device/storage-service';
import { FeatureFlagService } from '@library/foundation/feature-flag-service';
import { writeNumbersIn } from '@library/foundation/number-text';
import { TranslateService } from '@ngx-translate/core';
import { ProjectInfo, isNotNull } from '@sdk';
import { firstValueFrom } from 'rxjs';
import { languageKey } from '../context/stored-context';
import { Restart } from '../restart/restart';

/** Decides in which language the application speaks. */
@Service()
export class TranslationsService {
  private readonly document = inject(DOCUMENT);
  private readonly restart = inject(Restart);
  private readonly storage = inject(StorageService);
  private readonly translate = inject(TranslateService);
  private readonly flags = inject(FeatureFlagService);

  get languages(): readonly string[] {
    return this.translate.getLangs();
  }

  get currentLanguage(): string | null {
    return this.translate.getCurrentLang();
  }

  /** The first language is the default. Settles when the texts of the chosen one are there. */
  async register(languages: string[]): Promise<void> {
    if (!languages.length) {
      console.warn('No languages provided, please defined at least one language for this app!');
      return;
    }
    this.translate.addLangs(languages);
    await this.choose();
  }

  /** Also once more when the first settings of the tenant say whether the user may have another than the default. */
  async choose(): Promise<void> {
    await this.use(await this.chooseLanguage(this.languages), false);
  }

  /**
   * Stores a choice and starts the application anew in it; without `persist` it only switches. False when the user
   * rather stays with what is not saved.
   */
  async use(language: string, persist = true, reload = true): Promise<boolean> {
    if (!this.languages.includes(language) || language === this.currentLanguage) return true;
    if (!persist) {
      await Promise.all([firstValueFrom(this.translate.use(language)), writeDatesIn(language)]);
      writeNumbersIn(language);
      // Readers of the screen choose their voice by it, and some browsers the way in which numbers are written.
      this.document.documentElement.lang = language;
      return true;
    }
    const store = () => this.storage.storeString(languageKey, language);
    if (reload) return this.restart.forUser(store);
    store();
    return true;
  }

  availableProjectLanguages({ primaryLanguage, languages = [] }: ProjectInfo): string[] {
    const offered = [primaryLanguage, ...languages].filter(isNotNull);
    return offered.map(({ code }) => code).filter((code) => this.languages.includes(code));
  }

  /** The one of the languages that the browser prefers. */
  findLanguage(languages: readonly string[]): string | undefined {
    const culture = this.translate.getBrowserCultureLang();
    const language = this.translate.getBrowserLang();
    return (
      languages.find((code) => code === culture) ??
      languages.find((code) => culture && code.includes(culture)) ??
      languages.find((code) => code === language)
    );
  }

  private async chooseLanguage(languages: readonly string[]): Promise<string> {
    const stored = this.storage.loadString(languageKey);
    if (stored && languages.includes(stored)) return stored;
    const preferred = (await this.flags.isEnabled('translations')) && this.findLanguage(languages);
    return preferred || languages[0];
  }
}
