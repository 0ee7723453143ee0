import { ErrorHandler, Injector, Service, inject } from '@angular/core';
import {
  MissingTranslationHandler,
  MissingTranslationHandlerParams,
  TranslateService,
} from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { AppTranslateLoader } from './app-translate-loader';

const fallbackLanguage = 'en';

/** Reports a text that the language lacks, and fetches the English one in its place. */
@Service()
export class MissingTranslationReporter implements MissingTranslationHandler {
  private readonly loader = inject(AppTranslateLoader);
  /** What handles errors reads texts itself. */
  private readonly injector = inject(Injector);
  private fallback?: Promise<Record<string, string>>;

  handle({ key, translateService }: MissingTranslationHandlerParams): string {
    const language = translateService.getCurrentLang();
    this.injector.get(ErrorHandler).handleError(new Error(`Missing "${language}" translation for ${key}`));
    if (language && language !== fallbackLanguage) void this.borrow(key, language, translateService);
    return toWords(key);
  }

  /** Once the text stands in the language's own dictionary, the screens draw it. */
  private async borrow(key: string, language: string, translateService: TranslateService): Promise<void> {
    this.fallback ??= firstValueFrom(this.loader.getTranslation(fallbackLanguage));
    const text = (await this.fallback)[key];
    if (text) translateService.setTranslation(language, { [key]: text }, true);
  }
}

/** Keys are made of English words: better than nothing, and better than a key. */
function toWords(key: string): string {
  const words = key.replaceAll('_', ' ');
  return words.charAt(0).toUpperCase() + words.slice(1);
}
