import { TestBed } from '@angular/core/testing';
import { StoredContext } from '@app/core/context/stored-context';
import { Authentication } from '@app/core/session/auth-service';
import { forgetVisits, startCore } from '@app/core/testing/start-core';
import { OwnPlatform } from './own-platform';

/** The content area of the project "harbour", with a signed-in user. */
export async function startContent(
  platform: OwnPlatform,
  options: Parameters<typeof startCore>[0] = {},
): Promise<void> {
  forgetVisits();
  startCore({ routes: [{ path: '**', children: [] }], korvane: { baseUrl: platform.url }, ...options });
  await signInAs('admin');
}

export async function signInAs(username: string): Promise<void> {
  await TestBed.inject(Authentication).login({ username, password: 'veldra-demo-1' });
  TestBed.inject(StoredContext).project = { id: 'harbour', name: 'Harbour' };
}
