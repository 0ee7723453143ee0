/*
 * Signs a user in to the local platform and builds the clients that forms need on top of that one
 * session. The result reads forms by name, opens the records of a bucket, and lists providers for
 * an Angular injector, so that tests and the forms under test ask the platform as the same user.
 */
import {
  Client,
  ContentClient,
  Definition,
  FormDataClient,
  HierarchyClient,
  ProjectContentOptions,
  PublishedContent,
  TenantClient,
} from '@sdk';
import { project, signIn } from '@sdk/testing/local-platform';
import { HierarchyUnitLoader } from '@library/foundation/hierarchy/hierarchy-unit-loader';
import { DataLoaderFactory } from '@library/data/loaders/data-loader-factory';
import { DataSourceConverter } from '@library/data/sources/data-source-converter';
import { KnHierarchyUnitLoader } from '@library/inputs/hierarchy/kn-hierarchy-unit-loader';
import { FormSettings } from '../form/form-settings';
import { KnFormSettings } from '../form/kn-form-settings';

/** A user of the local platform at work on its forms. */
export async function signInTo(username: string) {
  const { client } = await signIn(username);
  const tenant = new TenantClient(client);
  const content = new ContentClient(client, tenant, project);
  // `useExisting` makes two tokens share one instance, so settings changed through
  // `KnFormSettings` are those read through `FormSettings`. `KnHierarchyUnitLoader` is not in the
  // list and must be resolvable by the injector itself.
  return {
    getForm: (name: string): Promise<Definition> => content.getForm(name),
    // Each call makes a new client, with the bucket added to the options of the project.
    recordsOf: (bucket: string) => new FormDataClient(client, { ...project, bucket }),
    /** What the forms ask of the platform. */
    providers: [
      { provide: Client, useValue: client },
      { provide: TenantClient, useValue: tenant },
      { provide: PublishedContent, useValue: content },
      { provide: ProjectContentOptions, useValue: project },
      { provide: HierarchyClient, useValue: new HierarchyClient(client) },
      { provide: HierarchyUnitLoader, useExisting: KnHierarchyUnitLoader },
      DataSourceConverter,
      DataLoaderFactory,
      KnFormSettings,
      { provide: FormSettings, useExisting: KnFormSettings },
    ],
  };
}
