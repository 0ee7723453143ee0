import { Component, input } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { RouterTestingHarness } from '@angular/router/testing';
import { ShellTK } from '@app/core/dictionaries/shell';
import { Authentication } from '@app/core/session/auth-service';
import { ShellService } from '@app/core/shell/shell-service';
import { forgetVisits, startCore } from '@app/core/testing/start-core';
import { ErrorType, KnRequestError, StructureNodeType, UserInfo } from '@sdk';
import { page } from 'vitest/browser';
import { ShellNavigationService } from '../navigation/navigation-service';
import { ContentComponentFactory } from './content-component-factory';
import { ContentDetailsService } from './content-details-service';
import { ContentNode } from './content-node';
import { ContentScreen } from './content-screen';

@Component({ template: '<h1>{{ title() }}</h1>' })
class Screen {
  readonly title = input('');
}

let harness: RouterTestingHarness;
let screens: Record<string, PromiseWithResolvers<ContentScreen>>;

beforeEach(async () => {
  vi.spyOn(console, 'warn').mockReturnValue();
  screens = {};
  const create = (_: string, { identifier = 'home' }) =>
    (screens[identifier] = Promise.withResolvers<ContentScreen>()).promise;
  forgetVisits();
  startCore({
    routes: [
      { path: '', pathMatch: 'full', component: ContentNode },
      { path: 'a/:identifier', component: ContentNode },
      { path: 'b/:identifier', component: ContentNode },
    ],
    providers: [
      { provide: ContentComponentFactory, useValue: { create } },
      { provide: ContentDetailsService, useValue: { getContentType: async () => 'Form' } },
    ],
  });
  TestBed.inject(Authentication).userInfo = { id: '1', username: 'ivo' } as UserInfo;
  harness = await RouterTestingHarness.create();
});

async function open(url: string): Promise<PromiseWithResolvers<ContentScreen>> {
  await harness.navigateByUrl(url);
  const identifier = url.split('/')[2] ?? 'home';
  await expect.poll(() => screens[identifier]).toBeDefined();
  return screens[identifier];
}

const show = (title: string) => ({ component: Screen, inputs: { title } });

it('shows the screen and names the page after it', async () => {
  (await open('/a/incident')).resolve(show('Incident'));
  await expect.element(page.getByRole('heading')).toHaveTextContent('Incident');
  expect(TestBed.inject(ShellService).title).toBe('Incident');
});

it('leaves the page alone that the user has gone on to meanwhile', async () => {
  const first = await open('/a/incident');
  const second = await open('/b/inspection');
  second.resolve(show('Inspection'));
  await expect.element(page.getByRole('heading')).toHaveTextContent('Inspection');
  first.resolve(show('Incident'));
  await first.promise;
  await new Promise((resolve) => setTimeout(resolve));
  expect(TestBed.inject(ShellService).title).toBe('Inspection');
});

it('says why there is nothing to show', async () => {
  (await open('/a/incident')).reject(new KnRequestError('Ask Ada', ErrorType.Forbidden));
  await expect.element(page.getByText('Ask Ada')).toBeVisible();
});

it('greets where the project has published no home page', async () => {
  const navigation = TestBed.inject(ShellNavigationService);
  navigation.structure = { nodeId: '0', type: StructureNodeType.Empty };
  (await open('/')).reject(new KnRequestError('', ErrorType.NotFound));
  await expect.element(page.getByText(ShellTK.ContentNodeHomePageMessage)).toBeVisible();
});
