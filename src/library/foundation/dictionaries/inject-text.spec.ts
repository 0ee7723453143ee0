/*
 * Checks that signs in a message's values become character references, while plain texts take the
 * same values unchanged.
 */
import { TestBed } from '@angular/core/testing';
import { TranslateService, provideTranslateService } from '@ngx-translate/core';
import { injectMessage, injectText } from './inject-text';

it('leaves a message its own markup, and none to the names in it', () => {
  TestBed.configureTestingModule({ providers: [provideTranslateService({ lang: 'en' })] });
  TestBed.inject(TranslateService).setTranslation('en', { delete: '**Delete** {{argument}}?' });
  // Both functions call inject, so they must be created in an injection context; what they return
  // works outside it.
  const [message, text] = TestBed.runInInjectionContext(() => [injectMessage(), injectText()]);
  const values = { argument: '[Ann](x)' };
  expect(message('delete', values)).toBe('**Delete** &#91;Ann&#93;&#40;x&#41;?');
  expect(text('delete', values)).toBe('**Delete** [Ann](x)?');
});
