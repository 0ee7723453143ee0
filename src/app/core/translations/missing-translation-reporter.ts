import { ErrorHandler, Injector, Service, inject } from '@angular/core';
import {
  MissingTranslationHandler,
  MissingTranslationHandlerParams,
  TranslateService,
} from '@ngx-translate/core';
import { AppTranslateLoader } from './app-translate-loader';

const fallbackLanguage = 'en';

/** Reports a text that the language lacks, and fetches the one of the build in its place, else the English one. */
@Service()
export class MissingTranslationReporter implements MissingTranslationHandler {
  private readonly loader = inject(AppTranslateLoader);
  /** What handles errors reads texts itself. */
  private readonly injector = inject(Injector);
  private readonly complete = new Map<string, Promise<Record<string, string>>>();

  handle({ key, translateService }: MissingTranslationHandlerParams): string {
    const language = translateService.getCurrentLang();
    this.injector.get(ErrorHandler).handleError(new Error(`Missing "${language}" translation for ${key}`));
    if (language) void this.borrow(key, language, translateService);
    return toWords(key);
  }

  /** Once the text stands in the language's own dictionary, the screens draw it. */
  private async borrow(key: string, language: string, translateService: TranslateService): Promise<void> {
    const texts = await this.find(language);
    const found = texts[key] ? texts : { [key]: (await this.find(fallbackLanguage))[key] };
    if (found[key]) translateService.setTranslation(language, found, true);
  }

  private find(language: string): Promise<Record<string, string>> {
    const found = this.complete.get(language) ?? this.loader.complete(language);
    this.complete.set(language, found);
    return found;
  }
}

/** Keys are made of English words: better than nothing, and better than a key. */
function toWords(key: string): string {
  const words = key.replaceAll('_', ' ');
  return words.charAt(0).toUpperCase() + words.slice(1);
}
