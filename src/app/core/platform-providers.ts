/*
 * Registers the platform's clients with Angular's injector, so that they share one Client and with
 * it one token storage and one interceptor. The factories run when a client is first asked for,
 * whereas the initializer runs as the environment injector is created. Clients that work within a
 * project also receive the project options, which are the PlatformConfig itself.
 */
import {
  EnvironmentProviders,
  Provider,
  inject,
  makeEnvironmentProviders,
  provideEnvironmentInitializer,
} from '@angular/core';
import {
  AttachmentsClient,
  Client,
  CompaniesClient,
  ContentClient,
  ExternalDataSourcesClient,
  ExternalDataTransactionsClient,
  HierarchyClient,
  Interceptor,
  MeClient,
  ProjectContentOptions,
  PublishedContent,
  TenantClient,
  TokenStorage,
  UsersClient,
} from '@sdk';
import { PlatformConfig } from './config/platform-config';
import { PlatformClients } from './platform-clients';
import { AppInterceptor } from './session/app-interceptor';
import { Session } from './session/session';

/** One client for the signed-in user, and every resource client over it. */
export function providePlatform(): EnvironmentProviders {
  return makeEnvironmentProviders([
    // The build's tenant is in effect before anybody reads what an earlier visit has stored.
    provideEnvironmentInitializer(() => inject(PlatformConfig)),
    { provide: TokenStorage, useFactory: () => inject(Session).tokens },
    { provide: Interceptor, useExisting: AppInterceptor },
    { provide: ProjectContentOptions, useExisting: PlatformConfig },
    {
      provide: Client,
      // Goes through PlatformClients rather than calling the constructor, since only its create
      // hooks the client's start and end to the busy state of the shell.
      useFactory: () =>
        inject(PlatformClients).create(inject(PlatformConfig), inject(TokenStorage), inject(Interceptor)),
    },
    [MeClient, TenantClient, UsersClient, CompaniesClient, HierarchyClient].map(resource),
    [AttachmentsClient, ExternalDataSourcesClient, ExternalDataTransactionsClient].map(projectResource),
    { provide: PublishedContent, useExisting: ContentClient },
    {
      provide: ContentClient,
      // PublishedContent points to this same instance, so whoever injects either name shares its
      // state.
      useFactory: () =>
        new ContentClient(inject(Client), inject(TenantClient), inject(ProjectContentOptions)),
    },
  ]);
}

/**
 * The class is built with plain new, so its constructor must take the Client as its first
 * argument; Angular resolves nothing else for it.
 */
function resource(type: new (client: Client) => unknown): Provider {
  return { provide: type, useFactory: () => new type(inject(Client)) };
}

/**
 * The order of the two arguments is fixed here, as the type of the parameter demands.
 */
function projectResource(type: new (client: Client, project: ProjectContentOptions) => unknown): Provider {
  return { provide: type, useFactory: () => new type(inject(Client), inject(ProjectContentOptions)) };
}
