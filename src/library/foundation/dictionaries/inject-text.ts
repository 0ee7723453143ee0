import { inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';

export type TextOf = (key: string, values?: object) => string;

/** The texts of the dictionaries in the user's language, as they are at the moment of asking. */
export function injectText(): TextOf {
  const translate = inject(TranslateService);
  return (key, values) => translate.instant(key, values) as string;
}
