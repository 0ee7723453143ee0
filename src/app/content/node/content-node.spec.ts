/*
 * Runs ContentNode behind real routes in a browser, with screens that arrive when the test says
 * so. A navigation makes the node ask for its content, which leaves a pending promise in `screens`
 * under the identifier; the test then resolves it with a screen or rejects it with an error, and
 * looks at the page. The garden and its beds are the exception and open at once. The tests at home
 * also steer the published menu and the state of ProjectStructure, which is replaced here by a
 * signal.
 */
import { Component, DestroyRef, InjectionToken, inject, input, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { By } from '@angular/platform-browser';
import { ResolveEnd, Router, RouterOutlet } from '@angular/router';
import { RouterTestingHarness } from '@angular/router/testing';
import { ShellTK } from '@app/core/dictionaries/shell';
import { EditedDataService } from '@app/core/edited-data/edited-data-service';
import { Authentication } from '@app/core/session/auth-service';
import { ShellService } from '@app/core/shell/shell-service';
import { forgetVisits, startCore } from '@app/core/testing/start-core';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { ErrorType, KnRequestError, StructureNodeType, UserInfo } from '@sdk';
import { first } from 'rxjs';
import { page } from 'vitest/browser';
import { ProjectStructure, StructureState } from '../navigation/project-structure';
import { OfflineQueue } from '../queue/offline-queue';
import { NodeOutlet } from '../navigation/node-outlet';
import { ShellNavigationService } from '../navigation/navigation-service';
import { ContentComponentFactory } from './content-component-factory';
import { ContentDetailsService } from './content-details-service';
import { ContentKinds, OpenContent } from './content-kinds';
import { ContentNode } from './content-node';
import { ContentScreen } from './content-screen';
import { pageAhead } from './page-ahead';

/**
 * The outlet lets a screen hold further content, as the garden does with its beds.
 */
@Component({ imports: [RouterOutlet], template: '<h1>{{ title() }}</h1><router-outlet />' })
class Screen {
  readonly title = input('');
}

const Gardener = new InjectionToken<string>('Gardener');
const goHome = vi.fn();

/**
 * Runs in the injector that provides the gardener, so goHome tells when that injector is
 * destroyed.
 */
function hireAda(): string {
  inject(DestroyRef).onDestroy(goHome);
  return 'Ada';
}

/** A garden opens its beds in itself, and lends them its gardener. */
const openGarden: OpenContent = () =>
  Promise.resolve({
    component: Screen,
    inputs: { title: 'Garden' },
    providers: [{ provide: Gardener, useFactory: hireAda }],
  });
/**
 * Injects before anything is awaited, while the injection context still holds. For id 7 the title
 * becomes "Bed 7 of Ada".
 */
const openBed: OpenContent = ({ id }) =>
  Promise.resolve({ component: Screen, inputs: { title: `Bed ${id} of ${inject(Gardener)}` } });

let harness: RouterTestingHarness;
let waitingForms: number;
/**
 * Outlives a single test, hence the reset before each.
 */
const state = signal<StructureState>('published');
/**
 * By identifier, or under 'home' where the content has none.
 */
let screens: Record<string, PromiseWithResolvers<ContentScreen>>;

beforeEach(async () => {
  vi.spyOn(console, 'warn').mockReturnValue();
  screens = {};
  waitingForms = 0;
  state.set('published');
  // Another request for the same identifier replaces the promise, so a test that waits for a new
  // one deletes the old entry first.
  const open: OpenContent = ({ identifier = 'home' }) =>
    (screens[identifier] = Promise.withResolvers<ContentScreen>()).promise;
  const kinds: ContentKinds = {
    Form: () => Promise.resolve(open),
    Page: () => Promise.resolve(open),
    Collection: () => Promise.resolve(openGarden),
    CollectionItem: () => Promise.resolve(openBed),
  };
  forgetVisits();
  // The routes a and b are separate, so that going from one to the other changes the route and not
  // just its parameter. A bed sets contentType to undefined, lest the garden's type be taken for
  // its own.
  startCore({
    routes: [
      { path: '', pathMatch: 'full', component: ContentNode, resolve: { opening: pageAhead } },
      { path: 'a/:identifier', component: ContentNode },
      {
        path: 'n/:nodeId',
        component: NodeOutlet,
        children: [{ path: 'dashboard', component: ContentNode }],
      },
      { path: 'b/:identifier', component: ContentNode },
      {
        path: 'garden',
        component: ContentNode,
        data: { contentType: 'Collection' },
        children: [{ path: ':id', component: ContentNode, data: { contentType: undefined } }],
      },
    ],
    providers: [
      { provide: ContentKinds, useValue: kinds },
      { provide: ProjectStructure, useValue: { state, settle: async () => state() } },
      { provide: OfflineQueue, useValue: { count: async () => waitingForms } },
      { provide: ContentDetailsService, useValue: { getContentType: async () => 'Form' } },
    ],
  });
  // Without a user, publish() would throw, because the structure's setter demands one.
  TestBed.inject(Authentication).userInfo = { id: '1', username: 'ivo' } as UserInfo;
  harness = await RouterTestingHarness.create();
});

/**
 * Returns as soon as the content has been asked for, not when it is there. '/a/incident' splits
 * into '', 'a' and 'incident', so the third part is the key; '/' has no third part and gives
 * 'home'.
 */
async function open(url: string): Promise<PromiseWithResolvers<ContentScreen>> {
  await harness.navigateByUrl(url);
  const identifier = url.split('/')[2] || 'home';
  await expect.poll(() => screens[identifier]).toBeDefined();
  return screens[identifier];
}

const show = (title: string) => ({ component: Screen, inputs: { title } });
const heading = page.getByRole('heading');

it('shows the screen and names the page after it', async () => {
  (await open('/a/incident')).resolve(show('Incident'));
  await expect.element(heading).toHaveTextContent('Incident');
  expect(TestBed.inject(ShellService).title).toBe('Incident');
});

it('opens content in other content, which says what it is and what it may inject', async () => {
  await harness.navigateByUrl('/garden/7');
  // The bed stands in the garden's outlet, below the garden's own heading.
  await expect.element(heading.last()).toHaveTextContent('Bed 7 of Ada');
  await expect.element(heading.first()).toHaveTextContent('Garden');
  expect(goHome).not.toHaveBeenCalled();
  await harness.navigateByUrl('/a/incident');
  // The gardener belongs to the garden and goes when the whole page is left.
  expect(goHome).toHaveBeenCalledOnce();
});

it('names the page after the innermost content, also on the way back', async () => {
  // Makes the navigation service follow the router; before that it emits no navigationEnd.
  TestBed.inject(ShellNavigationService).init();
  const title = () => TestBed.inject(ShellService).title;
  await harness.navigateByUrl('/garden/7');
  await expect.poll(title).toBe('Bed 7 of Ada');
  // The garden's route matches both addresses, so its title has to come back although the garden
  // was there all along.
  await harness.navigateByUrl('/garden');
  await expect.poll(title).toBe('Garden');
});

it('leaves the page alone that the user has gone on to meanwhile', async () => {
  const first = await open('/a/incident');
  const second = await open('/b/inspection');
  second.resolve(show('Inspection'));
  await expect.element(heading).toHaveTextContent('Inspection');
  // The first screen arrives after its page has been left, and must change neither heading nor
  // title.
  first.resolve(show('Incident'));
  await first.promise;
  // A timer fires after the pending promise callbacks, so whatever the late screen sets off has
  // run by then.
  await new Promise((resolve) => setTimeout(resolve));
  expect(TestBed.inject(ShellService).title).toBe('Inspection');
});

it('says why there is nothing to show, and leaves a refusal at that', async () => {
  (await open('/a/incident')).reject(new KnRequestError('Ask Ada', ErrorType.Forbidden));
  await expect.element(page.getByText('Ask Ada')).toBeVisible();
  const buttons = page.getByRole('button').elements();
  // The way home is the one button: trying again would not lift a refusal.
  expect(buttons.map(({ textContent }) => textContent?.trim())).toEqual([ShellTK.ContentNodeHomePageTitle]);
});

it('offers another try when the script of the screen does not arrive', async () => {
  const nowhere = '/nowhere.js';
  // A real import that fails gives the browser's own error, which the factory has to recognise as
  // a script failure and turn into a connection error. The address sits in a variable and is
  // marked for Vite to leave alone.
  (await open('/a/incident')).resolve(import(/* @vite-ignore */ nowhere) as Promise<ContentScreen>);
  await expect.element(page.getByText(ShellTK.ErrorCheckConnectivity)).toBeVisible();
  // Otherwise the poll below would be content with the promise of the first try.
  delete screens['incident'];
  await page.getByRole('button', { name: SharedTermsTK.ActionRetry }).click();
  await expect.poll(() => screens['incident']).toBeDefined();
  screens['incident'].resolve(show('Incident'));
  await expect.element(heading).toHaveTextContent('Incident');
});

describe('at home', () => {
  // The root itself is the home page. Without an identifier its screen is found under 'home'.
  const publish = (type: StructureNodeType, definitionIdentifier?: string) => {
    TestBed.inject(ShellNavigationService).structure = { nodeId: '0', type, definitionIdentifier };
  };

  it('greets where the project has published no page', async () => {
    // An empty node opens nothing, so there is no content to ask for.
    publish(StructureNodeType.Empty);
    await harness.navigateByUrl('/');
    await expect.element(page.getByText(ShellTK.ContentNodeHomePageMessage)).toBeVisible();
  });

  it('does not greet in place of a page that could not be loaded', async () => {
    // A form leads on to an address of its own, but without an identifier that address has an
    // empty segment, and the home stays at '/'.
    publish(StructureNodeType.Form);
    (await open('/')).reject(new KnRequestError('Busy', ErrorType.Server));
    await expect.element(page.getByText('Busy')).toBeVisible();
  });

  it('waits for the navigation before it shows anything, and offers another try without one', async () => {
    state.set('failed');
    await harness.navigateByUrl('/');
    await expect.element(page.getByText(ShellTK.ErrorNoInternet)).toBeVisible();
    await expect.element(page.getByRole('button', { name: SharedTermsTK.ActionRetry })).toBeVisible();
    // The menu comes before the state, in the order in which ProjectStructure sets them.
    publish(StructureNodeType.Page);
    state.set('published');
    await expect.poll(() => screens['home']).toBeDefined();
    screens['home'].resolve(show('Welcome'));
    await expect.element(heading).toHaveTextContent('Welcome');
  });

  it('greets who has stored a form without a network, until the page can be had', async () => {
    waitingForms = 1;
    publish(StructureNodeType.Page);
    // A connection error together with a waiting form brings the greeting; the server error above
    // shows its message instead.
    (await open('/')).reject(new KnRequestError('', ErrorType.Connection));
    await expect.element(page.getByText(ShellTK.FormFeedbackQueued)).toBeVisible();
    await expect.element(page.getByText(ShellTK.ContentNodeHomePageMessage)).toBeVisible();
    delete screens['home'];
    // Coming online is enough for another request, with no button pressed.
    dispatchEvent(new Event('online'));
    await expect.poll(() => screens['home']).toBeDefined();
    screens['home'].resolve(show('Welcome'));
    await expect.element(heading).toHaveTextContent('Welcome');
  });

  it.each([
    ['another page', StructureNodeType.Page, 'Tides'],
    ['none', StructureNodeType.Empty, ShellTK.ContentNodeHomePageTitle],
  ])('shows what is published now, where the menu of an earlier visit names %s', async (_, type, title) => {
    state.set('awaited');
    publish(StructureNodeType.Page);
    // This request for the earlier menu's page stays open while the menu changes.
    const former = await open('/');
    publish(type, 'tides');
    state.set('published');
    if (type === StructureNodeType.Page) {
      await expect.poll(() => screens['tides']).toBeDefined();
      screens['tides'].resolve(show('Tides'));
    }
    // The former page fails last, and its error must not take the place of what is shown now.
    former.reject(new KnRequestError('', ErrorType.NotFound));
    await expect.element(page.getByRole('heading')).toHaveTextContent(title);
  });

  // A dashboard leads on, so as home it opens at its own address: '/', 'n', '0' and 'dashboard'
  // make '/n/0/dashboard'. A page does not, and stays at '/'.
  it.each([
    [StructureNodeType.Page, '/', StructureNodeType.Dashboard, '/n/0/dashboard'],
    [StructureNodeType.Dashboard, '/n/0/dashboard', StructureNodeType.Page, '/'],
  ])(
    'goes from a %s at %s to where a %s opens that is published now',
    async (former, url, type, expected) => {
      state.set('awaited');
      publish(former);
      // Does not use open(), which would wait in vain at the dashboard: no kind is provided for
      // it, so no promise appears.
      await harness.navigateByUrl(url);
      publish(type, 'tides');
      state.set('published');
      await expect.poll(() => TestBed.inject(Router).url).toBe(expected);
    },
  );

  it('leaves a page alone in which something was typed, whatever the new menu names', async () => {
    state.set('awaited');
    publish(StructureNodeType.Page);
    (await open('/')).resolve(show('Welcome'));
    await expect.element(heading).toHaveTextContent('Welcome');
    const screen = harness.fixture.debugElement.query(By.directive(Screen)).componentInstance as object;
    // Edits are recorded by screen instance, so the one on the page has to be found first.
    TestBed.inject(EditedDataService).setEditedStatus(screen, true);
    publish(StructureNodeType.Page, 'tides');
    state.set('published');
    await harness.fixture.whenStable();
    // The new page was not even asked for.
    expect(screens).not.toHaveProperty('tides');
    await expect.element(heading).toHaveTextContent('Welcome');
  });

  it('asks no longer for a page whose user has left', async () => {
    publish(StructureNodeType.Page);
    const ask = vi.spyOn(TestBed.inject(ContentComponentFactory), 'create');
    // The screen is left pending, so the request is still under way when the user goes.
    await open('/');
    // The second argument of create() holds the options, and with them the signal that ends the
    // request.
    const { signal } = ask.mock.lastCall![1];
    expect(signal!.aborted).toBe(false);
    await harness.navigateByUrl('/garden');
    expect(signal!.aborted).toBe(true);
  });

  it('shows none that was opened ahead for a menu which has been replaced meanwhile', async () => {
    publish(StructureNodeType.Page);
    // ResolveEnd comes after the resolver has opened the page ahead and before the component
    // stands. The menu is replaced in just that gap, and once only.
    TestBed.inject(Router)
      .events.pipe(first((event) => event instanceof ResolveEnd))
      .subscribe(() => publish(StructureNodeType.Page, 'tides'));
    // What was opened ahead arrives in good order, but belongs to the former menu.
    (await open('/')).resolve(show('Welcome'));
    await expect.poll(() => screens['tides']).toBeDefined();
    screens['tides'].resolve(show('Tides'));
    await expect.element(heading).toHaveTextContent('Tides');
  });

  it('asks for the page once, before its place is there, and anew for another try', async () => {
    publish(StructureNodeType.Page);
    const kinds = TestBed.inject(ContentKinds);
    // The factory injects this same object, so the spy counts how often the kind is loaded.
    const ask = vi.spyOn(kinds, 'Page');
    (await open('/')).reject(new KnRequestError('Busy', ErrorType.Server));
    await expect.element(page.getByText('Busy')).toBeVisible();
    // The resolver has asked, and the component takes over that request instead of making its own.
    expect(ask).toHaveBeenCalledOnce();
    await page.getByRole('button', { name: SharedTermsTK.ActionRetry }).click();
    // What was opened ahead has failed and is spent, so the retry makes a request of its own.
    await expect.poll(() => ask.mock.calls.length).toBe(2);
    screens['home'].resolve(show('Welcome'));
    await expect.element(heading).toHaveTextContent('Welcome');
  });
});
