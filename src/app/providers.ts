/*
 * Gathers the bindings of the whole application into one set for its root injector, with the
 * environment deciding whether addresses live in the hash. The groups are joined in a fixed order,
 * component library first, so that later ones can replace its defaults. The app initializer holds
 * back the first screen until the dictionaries are registered, a session that is over has been
 * dealt with and the browser is accepted. A rejection of any of these stops the start.
 */
import {
  EnvironmentProviders,
  ErrorHandler,
  Injector,
  inject,
  makeEnvironmentProviders,
  provideAppInitializer,
  provideBrowserGlobalErrorListeners,
} from '@angular/core';
import {
  RouteReuseStrategy,
  provideRouter,
  withComponentInputBinding,
  withHashLocation,
  withRouterConfig,
} from '@angular/router';
import { WindowResizeEventHandler } from '@library/foundation/device/window-resize-event-handler';
import { FeatureFlagProvider } from '@library/foundation/feature-flag-provider';
import { provideComponentLibrary } from '@library/providers';
import { MissingTranslationHandler, TranslateLoader, provideTranslateService } from '@ngx-translate/core';
import { PublishedContent } from '@sdk';
import { ContentKinds } from './content/node/content-kinds';
import { createKeptProjects } from './content/offline/kept-projects';
import { VeldraContent } from './content/veldra-content';
import { TenantFeatureFlagProvider } from './core/config/tenant-feature-flag-provider';
import { Environment } from './core/environment';
import { AppErrorHandler } from './core/errors/app-error-handler';
import { InitStep } from './core/init-step';
import { Authentication } from './core/session/auth-service';
import { LogoutCleanupStep } from './core/session/logout-cleanup-step';
import { KeptProjects } from './core/session/project-service';
import { Session } from './core/session/session';
import { TenantSettingsService } from './core/session/tenant-settings-service';
import { AppTranslateLoader } from './core/translations/app-translate-loader';
import { MissingTranslationReporter } from './core/translations/missing-translation-reporter';
import { TranslationsService } from './core/translations/translations-service';
import { providePlatform } from './core/platform-providers';
import { provideLate } from './start/late-providers';
import { lateTokens } from './start/late-tokens';
import { loadAhead } from './start/load-ahead';
import { contentKinds, routes } from './routes';
import { BrowserSupportService } from './shell/browser-support-service';
import { PushStep } from './shell/push/push-step';
import { AppRouteReuseStrategy } from './shell/routing/app-route-reuse-strategy';

/** Everything that the application binds. Where a token is bound several times, the last binding wins. */
export function provideApplication(environment: Environment): EnvironmentProviders {
  return makeEnvironmentProviders([
    { provide: Environment, useValue: environment },
    provideComponentLibrary(),
    provideShell(),
    provideVeldra(),
    provideApp(environment),
  ]);
}

/** What the frame around the screens needs. */
function provideShell(): EnvironmentProviders {
  // `useExisting` makes the token an alias: whoever asks for the class itself gets the same
  // instance, and thus the same state.
  return makeEnvironmentProviders([
    { provide: ErrorHandler, useExisting: AppErrorHandler },
    { provide: FeatureFlagProvider, useExisting: TenantFeatureFlagProvider },
  ]);
}

/** What the screens need. */
function provideVeldra(): EnvironmentProviders {
  // With `multi` both steps are collected under `InitStep` beside others bound that way; without
  // it the second would replace the first.
  return makeEnvironmentProviders([
    provideLate(...Object.values(lateTokens)),
    { provide: ContentKinds, useValue: contentKinds },
    { provide: KeptProjects, useFactory: createKeptProjects },
    { provide: InitStep, useExisting: LogoutCleanupStep, multi: true },
    { provide: InitStep, useExisting: PushStep, multi: true },
  ]);
}

/** What the application stands on. */
function provideApp({ useHashUrls }: Environment): EnvironmentProviders {
  // After a refused navigation, 'computed' makes the router step back by the distance in the
  // history. The default would overwrite the present entry instead, and the history would no
  // longer match the screens visited.
  return makeEnvironmentProviders([
    provideBrowserGlobalErrorListeners(),
    provideRouter(
      routes,
      withComponentInputBinding(),
      withRouterConfig({
        canceledNavigationResolution: 'computed',
        // A record's address names its table too: no screen may take the one for the other.
        paramsInheritanceStrategy: 'emptyOnly',
      }),
      ...(useHashUrls ? [withHashLocation()] : []),
    ),
    provideTranslateService({
      loader: { provide: TranslateLoader, useExisting: AppTranslateLoader },
      missingTranslationHandler: {
        provide: MissingTranslationHandler,
        useExisting: MissingTranslationReporter,
      },
    }),
    { provide: RouteReuseStrategy, useExisting: AppRouteReuseStrategy },
    provideAppInitializer(async () => {
      // `inject` works only until the first `await`. What is needed after that has to come from
      // this injector, which is therefore taken first.
      const injector = inject(Injector);
      // Both are needed as soon as the texts are there.
      inject(TenantSettingsService).askAhead();
      // Not awaited: the scripts load beside the rest of the start, and only for somebody who will
      // not see the sign-in first.
      if (inject(Authentication).isAuthenticated) void loadAhead('home');
      // Started before the dictionaries are asked for and awaited after them, so that the two run
      // side by side rather than one after the other.
      const session = inject(Session).endIfOver();
      await inject(TranslationsService).register(['en', 'it', 'ru', 'pt-BR']);
      await session;
      // The service checks the browser and writes its notice while it is being created, so it may
      // be created only once the texts are registered. Injected further up, it would have no
      // translations to show.
      await injector.get(BrowserSupportService).allowed;
    }),
    providePlatform(),
    { provide: PublishedContent, useExisting: VeldraContent },
    WindowResizeEventHandler,
  ]);
}
