/*
 * Exercises the choice of language and the loading of texts together, with the real loader,
 * reporter and service wired into the translation library. Network answers are simulated, while
 * `localStorage` carries languages and texts from one start to the next, so several tests start
 * the application repeatedly to play successive visits. Many expectations poll, because missing
 * texts are fetched and newer ones stored after `register` has settled.
 */
import { ErrorHandler } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { WindowWrapper } from '@library/foundation/device/window-wrapper';
import {
  MissingTranslationHandler,
  TranslateLoader,
  TranslateService,
  provideTranslateService,
} from '@ngx-translate/core';
import { formatWallClock, parseISOWallClock } from '@sdk';
import { connection } from '@sdk/testing/local-platform';
import { json, noNetwork, watchFetch } from '@sdk/testing/watch-fetch';
import { StoredContext } from '../context/stored-context';
import { ShellTK } from '../dictionaries/shell';
import { forgetVisits, startCore } from '../testing/start-core';
import { TenantSettingsService } from '../session/tenant-settings-service';
import { AppTranslateLoader } from './app-translate-loader';
import { MissingTranslationReporter } from './missing-translation-reporter';
import { TranslationsService } from './translations-service';

const all = ['en', 'it', 'ru', 'pt-BR'];
const handleError = vi.fn();
const reload = vi.fn();
/**
 * Looked up at each call, because a test may start the application more than once and needs the
 * instance of the latest start.
 */
const translations = () => TestBed.inject(TranslationsService);
const translate = () => TestBed.inject(TranslateService);

/**
 * `useExisting` matters for both providers: the reporter injects `AppTranslateLoader` itself, and
 * its `complete` reads the texts that `getTranslation` put into the same instance. A second loader
 * would start with an empty map and complete nothing.
 */
function start(flags: Record<string, unknown> = { translations: true }): void {
  // The real storages stay in place so that visits leave their traces, while `reload` is a mock
  // that only records the call.
  const window = { location: { reload }, localStorage, sessionStorage, navigator };
  startCore({
    flags,
    providers: [
      { provide: WindowWrapper, useValue: window },
      { provide: ErrorHandler, useValue: { handleError } },
      provideTranslateService({
        loader: { provide: TranslateLoader, useExisting: AppTranslateLoader },
        missingTranslationHandler: {
          provide: MissingTranslationHandler,
          useExisting: MissingTranslationReporter,
        },
      }),
    ],
  });
}

describe('the language of the application', () => {
  beforeEach(() => {
    forgetVisits();
    handleError.mockReset();
    reload.mockReset();
    vi.spyOn(console, 'warn').mockReturnValue();
    vi.spyOn(console, 'error').mockReturnValue();
  });

  // A stored language wins if it is registered; `fr` is not, so the browser decides. `it-CH`
  // matches no code whole or in part and falls to its bare `it`. `pt` is contained in `pt-BR`, but
  // `pt-PT` is not, and its bare `pt` equals no code, so the first language serves. Without the
  // flag the browser is not asked.
  it.each([
    ['ru', 'de-DE', true, 'ru'],
    ['fr', 'it-CH', true, 'it'],
    [null, 'pt-BR', true, 'pt-BR'],
    [null, 'pt', true, 'pt-BR'],
    [null, 'pt-PT', true, 'en'],
    [null, 'it-CH', false, 'en'],
  ])(
    'with %s stored, a browser in %s and the choice offered: %s, is %s',
    async (stored, browser, isOffered, expected) => {
      if (stored) localStorage.setItem('KnLanguage', stored);
      vi.spyOn(navigator, 'languages', 'get').mockReturnValue([browser]);
      start({ translations: isOffered });
      await translations().register(all);
      expect(translations().currentLanguage).toBe(expected);
      expect(translations().languages).toEqual(all);
    },
  );

  // Without the flag the first `choose` ends at `en` despite the Italian browser. The settings of
  // the tenant then bring the flag, and the second `choose` switches in place, which shows in the
  // `lang` of the document.
  it('is chosen once more when the tenant turns out to offer a choice', async () => {
    vi.spyOn(navigator, 'languages', 'get').mockReturnValue(['it-CH']);
    start({});
    await translations().register(all);
    expect(document.documentElement.lang).toBe('en');
    watchFetch(({ url }) =>
      json(url.endsWith('/settings') ? { name: 'Acme', features: { translations: true } } : {}),
    );
    await TestBed.inject(TenantSettingsService).setTenant('default');
    expect(document.documentElement.lang).toBe('it');
  });

  // `en` is already current and `fr` is not registered, so both return before anything is stored
  // or restarted. Only `it` gets as far as the restart.
  it('changes with a new start of the page', async () => {
    start({});
    await translations().register(all);
    await translations().use('en');
    await translations().use('fr');
    expect(reload).not.toHaveBeenCalled();
    await translations().use('it');
    expect(reload).toHaveBeenCalledTimes(1);
    expect(TestBed.inject(StoredContext).language).toBe('it');
  });

  // The primary language comes first, then the others in their order; `fr` drops out because the
  // application has not registered it.
  it('is one that a project offers too', async () => {
    start();
    await translations().register(all);
    const project = { id: '7', name: 'Harbour', languages: [{ code: 'fr' }, { code: 'en' }] };
    expect(translations().availableProjectLanguages({ ...project, primaryLanguage: { code: 'it' } })).toEqual(
      ['it', 'en'],
    );
  });

  // The first reading gets the key in words, "Delete label", and sets off the search: the build's
  // Italian texts lack the key too, so the English one is merged into the Italian dictionary. The
  // month name shows that `use` switched the language of dates as well.
  it('shows the English text where its own is missing, and reports it', async () => {
    const texts: Record<string, object> = {
      'it.json': { leave_label: 'Lascia' },
      'en.json': { delete_label: 'Delete' },
    };
    watchFetch(({ url }) => json(texts[url.split('/').at(-1)!]));
    start();
    await translations().register(['en', 'it']);
    await translations().use('it', false);
    expect(translate().instant(ShellTK.LeaveLabel)).toBe('Lascia');
    expect(formatWallClock(parseISOWallClock('2024-01-01'), 'MMMM')).toBe('gennaio');
    expect(translate().instant(ShellTK.DeleteLabel)).toBe('Delete label');
    expect(handleError).toHaveBeenCalledWith(new Error('Missing "it" translation for delete_label'));
    await expect.poll(() => translate().instant(ShellTK.DeleteLabel)).toBe('Delete');
  });

  // In the first round only the service's texts are loaded, so `no` reads "No", made from its key,
  // until the reporter has fetched "Nay" from the build. That completion is stored, and the second
  // round has "Nay" from its first reading.
  it('takes from the build what the translation service lacks, from the next start on at once', async () => {
    watchFetch(({ url }) => json(url.includes('/assets/') ? { yes: 'Yes', no: 'Nay' } : { yes: 'Aye' }));
    for (const first of ['No', 'Nay']) {
      start();
      await translations().register(['en']);
      expect(translate().instant(['yes', 'no'])).toEqual({ yes: 'Aye', no: first });
      await expect.poll(() => translate().instant(['yes', 'no'])).toEqual({ yes: 'Aye', no: 'Nay' });
    }
  });

  // In the second round the stored "Nay" is shown, while the loader merges the build's "Never"
  // over it and stores the result; the third round shows it. `yes` remains "Aye" throughout,
  // because what the service has goes over the build.
  it('takes what a new build corrects, where the translation service lacks it', async () => {
    for (const [own, shown] of [
      ['Nay', 'Nay'],
      ['Never', 'Nay'],
      ['Never', 'Never'],
    ]) {
      const { stop } = watchFetch(({ url }) =>
        json(url.includes('/assets/') ? { yes: 'Yes', no: own } : { yes: 'Aye' }),
      );
      start();
      await translations().register(['en']);
      await expect.poll(() => translate().instant(['yes', 'no'])).toEqual({ yes: 'Aye', no: shown });
      // The next round must not begin before this one has stored its texts, or it would start from
      // older ones.
      await expect.poll(() => localStorage.getItem('VeldraTexts-en')).toContain(own);
      stop();
    }
  });

  // The second round still says "Aye" although "Yea" is published: the stored texts answer at
  // once, and the newer ones go to storage for the third round.
  it('speaks at once with the texts of the last visit, and with newer ones from the next start on', async () => {
    for (const [published, shown] of [
      ['Aye', 'Aye'],
      ['Yea', 'Aye'],
      ['Yea', 'Yea'],
    ]) {
      const { stop } = watchFetch(() => json({ yes: published }));
      start();
      await translations().register(['en']);
      expect(translate().instant('yes')).toBe(shown);
      await expect.poll(() => localStorage.getItem('VeldraTexts-en')).toContain(published);
      stop();
    }
  });

  // The second start finds only `yes` stored, and its request to the service is held back. Reading
  // `no` meanwhile makes the reporter complete and store the texts. When the late answer arrives,
  // it has to replace `yes` with "Yea" without dropping "Nay".
  it('forgets no text of a new build when those of the translation service come later', async () => {
    const served = Promise.withResolvers<void>();
    let isBuildNew = false;
    watchFetch(async ({ url }) => {
      if (url.includes('/assets/')) return json({ yes: 'Yes', no: 'Nay' });
      if (isBuildNew) await served.promise;
      return json({ yes: isBuildNew ? 'Yea' : 'Aye' });
    });
    start();
    await translations().register(['en']);
    isBuildNew = true;
    start();
    await translations().register(['en']);
    await expect.poll(() => translate().instant('no')).toBe('Nay');
    // Released only after "Nay" is shown, so that the completion surely comes before the service's
    // answer.
    served.resolve();
    const kept = () => JSON.parse(localStorage.getItem('VeldraTexts-en')!);
    await expect.poll(kept).toEqual({ yes: 'Yea', no: 'Nay' });
  });

  // The order of requests is part of the expectation: the service first, under the id of the
  // application, and the build only after its failure. A first visit in the browser does not fetch
  // both side by side.
  it('takes its texts from the build when the translation service is out of reach', async () => {
    const { requests } = watchFetch(({ url }) =>
      json({ yes: 'Yes' }, url.startsWith(connection.baseUrl) ? 503 : 200),
    );
    start();
    await translations().register(['en']);
    expect(requests.map(({ url }) => new URL(url).pathname)).toEqual([
      '/translations/com.korvane.veldra.development/en.json',
      expect.stringMatching(/assets\/i18n\/en.json$/),
    ]);
    expect(translate().instant('yes')).toBe('Yes');
  });

  // The second case never settles, so `register` would hang if the loader waited for the network
  // although it has stored texts.
  it.each([
    ['is out of reach', noNetwork],
    ['swallows everything', () => new Promise<Response>(() => undefined)],
  ])('keeps its texts for starts when the network %s', async (_, answer) => {
    const { stop } = watchFetch(() => json({ yes: 'Aye' }));
    start();
    await translations().register(['en']);
    stop();
    watchFetch(answer);
    start();
    await translations().register(['en']);
    expect(translate().instant('yes')).toBe('Aye');
  });
});
