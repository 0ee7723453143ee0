import { EnvironmentProviders, Provider, inject, makeEnvironmentProviders } from '@angular/core';
import { StorageWrapper } from '@library/foundation/device/storage-wrapper';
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
import { Environment } from './environment';
import { PlatformClients } from './platform-clients';
import { AppInterceptor } from './session/app-interceptor';
import { LocalTokenStorage } from './session/local-token-storage';

/** One client for the signed-in user, and every resource client over it. */
export function providePlatform(): EnvironmentProviders {
  return makeEnvironmentProviders([
    {
      provide: TokenStorage,
      useFactory: () => new LocalTokenStorage(inject(StorageWrapper), inject(Environment)),
    },
    { provide: Interceptor, useExisting: AppInterceptor },
    { provide: ProjectContentOptions, useExisting: PlatformConfig },
    {
      provide: Client,
      useFactory: () =>
        inject(PlatformClients).create(inject(PlatformConfig), inject(TokenStorage), inject(Interceptor)),
    },
    [MeClient, TenantClient, UsersClient, CompaniesClient, HierarchyClient].map(resource),
    [AttachmentsClient, ExternalDataSourcesClient, ExternalDataTransactionsClient].map(projectResource),
    { provide: PublishedContent, useExisting: ContentClient },
    {
      provide: ContentClient,
      useFactory: () =>
        new ContentClient(inject(Client), inject(TenantClient), inject(ProjectContentOptions)),
    },
  ]);
}

function resource(type: new (client: Client) => unknown): Provider {
  return { provide: type, useFactory: () => new type(inject(Client)) };
}

function projectResource(type: new (client: Client, project: ProjectContentOptions) => unknown): Provider {
  return { provide: type, useFactory: () => new type(inject(Client), inject(ProjectContentOptions)) };
}
