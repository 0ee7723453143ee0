/*
 * Configures the test injector with the application's platform providers, pointed at the local
 * test connection. Options given by a test are laid over the defaults, for the environment and,
 * one level down, for its `korvane` part. Storage is left alone unless `forgetVisits` is called.
 */
import { EnvironmentProviders, Provider } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Routes, provideRouter } from '@angular/router';
import { FeatureFlagProvider } from '@library/foundation/feature-flag-provider';
import { provideTranslateService } from '@ngx-translate/core';
import { connection } from '@sdk/testing/local-platform';
import { TenantFeatureFlagProvider } from '../config/tenant-feature-flag-provider';
import { Environment, PlatformEnvironment } from '../environment';
import { ConditionEvaluator } from '../permissions/condition-evaluator';
import { Conditions } from '../permissions/conditions';
import { providePlatform } from '../platform-providers';

/**
 * `korvane` is redeclared as partial so that a test can name a single field, such as the tenant,
 * and keep the other defaults.
 */
interface CoreOptions extends Omit<Partial<Environment>, 'korvane'> {
  korvane?: Partial<PlatformEnvironment>;
  routes?: Routes;
  providers?: (Provider | EnvironmentProviders)[];
}

/** Binds what the core needs, as the application does, over the local platform of the run. */
export function startCore({ korvane, routes = [], providers = [], ...environment }: CoreOptions = {}): void {
  const { baseUrl, appId = '', appSecret = '' } = connection;
  const platform = {
    appId,
    appSecret,
    baseUrl,
    tenant: 'default',
    directoryUrl: `${baseUrl}/directory`,
    translationsUrl: `${baseUrl}/translations`,
    reportingApiUrl: `${baseUrl}/reporting`,
    ...korvane,
  };
  // The reset comes first because a test module that has already been used refuses new
  // configuration; it lets a test call this function again midway.
  TestBed.resetTestingModule().configureTestingModule({
    providers: [
      {
        provide: Environment,
        useValue: { env: 'prod', version: '2.4.5', ...environment, korvane: platform },
      },
      { provide: FeatureFlagProvider, useExisting: TenantFeatureFlagProvider },
      { provide: Conditions, useExisting: ConditionEvaluator },
      provideTranslateService(),
      provideRouter(routes),
      providePlatform(),
      providers,
    ],
  });
}

/** Nothing is left of an earlier visit. */
export function forgetVisits(): void {
  // Resetting the injector does not touch browser storage, so both kinds are emptied here, before
  // services that read them are created.
  localStorage.clear();
  sessionStorage.clear();
}
