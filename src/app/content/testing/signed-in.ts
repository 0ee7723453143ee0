/*
 * Starts the content area for a spec against a platform of its own and signs a user in.
 * startContent sets up the injector first, since signInAs takes its services from there; after
 * that a spec can call signInAs again to go on as somebody else.
 */
import { Provider } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { AppContextProvider } from '@app/core/context/app-context-provider';
import { StoredContext } from '@app/core/context/stored-context';
import { Authentication } from '@app/core/session/auth-service';
import { forgetVisits, startCore } from '@app/core/testing/start-core';
import { DataDisplayService } from '@library/data/display/data-display-service';
import { KnDataDisplayService } from '@library/display/kn-data-display-service';
import { ContextProvider } from '@library/foundation/expressions/context-provider';
import { provideComponentLibrary } from '@library/providers';
import { openForm } from '../forms/form-screen/open-form';
import { ContentKinds } from '../node/content-kinds';
import { OwnPlatform } from './own-platform';

/** The content area of the project "harbour", with a signed-in user. */
export async function startContent(platform: OwnPlatform, providers: Provider[] = []): Promise<void> {
  forgetVisits();
  // The wildcard route lets a navigation to any address succeed without a screen. The caller's
  // providers stand last in the list, so they win over those above for the same token.
  startCore({
    routes: [{ path: '**', children: [] }],
    korvane: { baseUrl: platform.url },
    providers: [
      provideComponentLibrary(),
      { provide: ContextProvider, useExisting: AppContextProvider },
      { provide: DataDisplayService, useExisting: KnDataDisplayService },
      { provide: ContentKinds, useValue: { Form: () => Promise.resolve(openForm) } satisfies ContentKinds },
      providers,
    ],
  });
  await signInAs('admin');
}

/**
 * The project is set once the login has succeeded; a refused login rejects and leaves it unset.
 */
export async function signInAs(username: string): Promise<void> {
  await TestBed.inject(Authentication).login({ username, password: 'veldra-demo-1' });
  TestBed.inject(StoredContext).project = { id: 'harbour', name: 'Harbour' };
}
