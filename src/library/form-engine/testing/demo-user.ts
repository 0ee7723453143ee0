import {
  Client,
  ContentClient,
  Definition,
  FormDataClient,
  ProjectContentOptions,
  PublishedContent,
  TenantClient,
} from '@sdk';
import { project, signIn } from '@sdk/testing/local-platform';
import { DataLoaderFactory } from '@library/data/loaders/data-loader-factory';
import { DataSourceConverter } from '@library/data/sources/data-source-converter';
import { FormSettings } from '../form/form-settings';
import { KnFormSettings } from '../form/kn-form-settings';

/** A user of the local platform at work on its forms. */
export async function signInTo(username: string) {
  const { client } = await signIn(username);
  const tenant = new TenantClient(client);
  const content = new ContentClient(client, tenant, project);
  return {
    getForm: (name: string): Promise<Definition> => content.getForm(name),
    recordsOf: (bucket: string) => new FormDataClient(client, { ...project, bucket }),
    /** What the forms ask of the platform. */
    providers: [
      { provide: Client, useValue: client },
      { provide: TenantClient, useValue: tenant },
      { provide: PublishedContent, useValue: content },
      { provide: ProjectContentOptions, useValue: project },
      DataSourceConverter,
      DataLoaderFactory,
      KnFormSettings,
      { provide: FormSettings, useExisting: KnFormSettings },
    ],
  };
}
