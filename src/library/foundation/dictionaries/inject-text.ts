import { inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { asWritten } from './as-written';

export type TextOf = (key: string, values?: object) => string;

/** The texts of the dictionaries in the user's language, as they are at the moment of asking. */
export function injectText(): TextOf {
  const translate = inject(TranslateService);
  return (key, values) => translate.instant(key, values) as string;
}

/** The same for questions and messages, which are Markdown: names and addresses stand in them as they were written. */
export function injectMessage(): TextOf {
  const text = injectText();
  return (key, values = {}) => {
    const written = Object.entries(values).map(([name, value]) => [name, asWritten(String(value))]);
    return text(key, Object.fromEntries(written) as object);
  };
}
