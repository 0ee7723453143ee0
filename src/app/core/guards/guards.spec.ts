/*
 * Sends a real router through a table of empty screens, and checks at which address a navigation
 * ends and what was stored or requested on the way. A case begins as a stranger, because
 * forgetVisits runs before the core starts; comeBack starts the core without it, so that what
 * earlier steps stored is met again. Where the platform has to answer differently, watchFetch gets
 * a handler that makes up a response or passes the request on with send. It also records the
 * requests, which lets cases count them.
 */
import { Location } from '@angular/common';
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { CanActivateFn, Router, Routes } from '@angular/router';
import { DeviceService } from '@library/foundation/device/device-service';
import { ModalService } from '@library/kit/modal/modal.service';
import { RunSeriallyGuard } from '@library/foundation/run-serially-guard';
import { TranslateService } from '@ngx-translate/core';
import { ErrorType } from '@sdk';
import { html, json, noNetwork, watchFetch } from '@sdk/testing/watch-fetch';
import { Config } from '../config/app-config';
import { StoredContext } from '../context/stored-context';
import { identityHoldSegment, mfaSegment, tenantSelectorSegment } from '../route-segments';
import { Authentication } from '../session/auth-service';
import { ProjectService } from '../session/project-service';
import { TenantSettingsService } from '../session/tenant-settings-service';
import { ShellTK } from '../dictionaries/shell';
import { UserAccessManager } from '../session/user-access-manager';
import { TitleConfig } from '../shell/title-config';
import { forgetVisits, startCore } from '../testing/start-core';
import { loginOptionsGuard } from './login-options-guard';
import { mainAreaGuards } from './main-area-guards';
import { mfaGuard } from './mfa-guard';
import { projectsGuard } from './projects-guard';
import { signedOutGuard } from './signed-out-guard';
import { tenantGuard } from './tenant-guard';

@Component({ template: '' })
class Screen {}

/**
 * The router sees RunSeriallyGuard alone and the real guards travel as route data, because the
 * router starts several entries of canActivate at once, without waiting for the one before.
 */
const screen = (path: string, ...guards: CanActivateFn[]) => ({
  path,
  component: Screen,
  canActivate: [RunSeriallyGuard],
  data: { guards },
});

/**
 * The router takes the first route that fits, so the wildcard has to stand last. An address that
 * no login route fits, such as /n/5 or the root, passes the guards of the main area.
 */
const routes: Routes = [
  {
    path: 'login',
    children: [
      screen('', signedOutGuard, tenantGuard, loginOptionsGuard),
      screen('form', signedOutGuard, tenantGuard),
      screen(tenantSelectorSegment, signedOutGuard),
      { path: 'projects', component: Screen, canActivate: [tenantGuard, projectsGuard] },
      { path: mfaSegment, component: Screen, canActivate: [mfaGuard] },
      { path: identityHoldSegment, component: Screen },
    ],
  },
  screen('**', ...mainAreaGuards),
];

/**
 * A function rather than a constant: TestBed builds a new injector for each test, and an instance
 * kept out here would belong to an earlier one.
 */
const auth = () => TestBed.inject(Authentication);
const context = () => TestBed.inject(StoredContext);

/** Where an address leads in the end. */
async function visit(address: string): Promise<string> {
  const router = TestBed.inject(Router);
  await router.navigateByUrl(address);
  // A guard can cancel this navigation while another one takes over, so the end of the first
  // promise need not be the end of the way. The current navigation is null only when none is under
  // way.
  await expect.poll(() => router.currentNavigation()).toBeNull();
  return router.url;
}

async function signIn(username: string): Promise<void> {
  await TestBed.inject(TenantSettingsService).sync();
  // A login that rejects does not fail the case here; what counts is where the next visit leads.
  await auth()
    .login({ username, password: 'veldra-demo-1' })
    .catch(() => undefined);
}

/** The application starts anew, for a user who has signed in earlier. */
function comeBack(): void {
  // There is no forgetVisits here, as it would take away the very traces that a returning user has
  // left.
  startCore({ routes });
  TestBed.inject(TranslateService).addLangs(['en']);
}

describe('the way into the application', () => {
  beforeEach(() => {
    forgetVisits();
    startCore({ routes });
    TestBed.inject(TranslateService).addLangs(['en', 'it']);
    vi.spyOn(console, 'warn').mockReturnValue();
  });

  it('leads a stranger to the sign-in options, and remembers the address', async () => {
    expect(await visit('/n/5')).toBe('/login');
    // mainAreaGuard hands the address to access.deny before it returns false, so it outlives the
    // cancelled navigation.
    expect(TestBed.inject(UserAccessManager).grantedRedirectURL).toBe('/n/5');
  });

  it('opens the only project, and then the remembered address, asking for nothing twice', async () => {
    const { requests } = watchFetch();
    // This visit is made as a stranger and serves only to leave an address behind for the time
    // after the sign-in.
    await visit('/n/5');
    await signIn('inspector');
    expect(await visit('/login/projects')).toBe('/n/5');
    expect(context().project?.id).toBe('harbour');
    const asked = requests.map(({ url }) => url);
    // A set drops repeated addresses, so the two lists are equal only if no address was requested
    // twice.
    expect(asked).toEqual([...new Set(asked)]);
  });

  // The second column is the project saved with the user, which is a mere expectation. The one
  // that opens is harbour in both rows, so the first row guesses right and the second guesses
  // wrong.
  it.each([
    ['asks for the project and the menu of a remembered user together with who it is', 'harbour'],
    ['shows the menu of the project that opens, not of the one that was expected', 'depot'],
  ])('%s', async (_, expected) => {
    const lastLogin = new Date().toISOString();
    const saved = { username: 'inspector', lastLogin, tenant: 'default', projectId: expected };
    localStorage.setItem('KnSavedUsers', JSON.stringify([saved]));
    comeBack();
    const { to } = watchFetch(async ({ url }, send) => {
      const structure = `/v0/projects/${expected}/structure`;
      // The answer about the user is held back until the menu of the expected project has been
      // requested. If that request waited for the user, neither would move and the poll would
      // fail.
      if (url.endsWith('/v0/me')) await expect.poll(() => to(structure)).toHaveLength(1);
      // The menu of depot gets a node of its own, so that it would be noticed below, where the
      // menu of harbour with the node 0 has to appear.
      return url.endsWith('depot/structure') ? json({ nodeId: 'depot' }) : send();
    });
    await TestBed.inject(TenantSettingsService).sync();
    await auth().login({ username: 'inspector', password: 'veldra-demo-1' }, true);
    await visit('/login/projects');
    expect(context().project?.id).toBe('harbour');
    expect((await TestBed.inject(ProjectService).structure.ask().answer).nodeId).toBe('0');
    // One request each: in the first row the early answers are used and not fetched again, in the
    // second harbour is asked for only once it opens.
    expect(to('/v0/projects/harbour')).toHaveLength(1);
    expect(to('/v0/projects/harbour/structure')).toHaveLength(1);
  });

  it('asks anew for a project whose user has looked at the choice for long', async () => {
    const lastLogin = new Date().toISOString();
    const saved = { username: 'supervisor', lastLogin, tenant: 'default', projectId: 'harbour' };
    localStorage.setItem('KnSavedUsers', JSON.stringify([saved]));
    comeBack();
    await TestBed.inject(TenantSettingsService).sync();
    const { to } = watchFetch();
    await auth().login({ username: 'supervisor', password: 'veldra-demo-1' }, true);
    // The early request has to be over before the clock moves, or its answer would not be an old
    // one.
    await TestBed.inject(ProjectService).structure.expected;
    const now = Date.now();
    // The clock stands still 600,000 ms, or ten minutes, ahead. Only Date.now is replaced; timers
    // run as usual.
    vi.spyOn(Date, 'now').mockImplementation(() => now + 600_000);
    expect(await TestBed.inject(ProjectService).open('harbour')).toBe(true);
    // The first request was made ahead of the choice, the second by open, which no longer relies
    // on the old answer.
    expect(to('/v0/projects/harbour')).toHaveLength(2);
    expect(to('/v0/projects/harbour/structure')).toHaveLength(2);
  });

  it('leads on where an address has waited while the user signed in in another tab', async () => {
    await visit('/n/5');
    await signIn('inspector');
    // Stands for the other tab, which has left a signed-in user and a chosen project in the
    // storage.
    context().project = { id: 'harbour', name: 'Harbour', primaryLanguage: { code: 'en' } };
    comeBack();
    expect(await visit('/login')).toBe('/n/5');
    // The first visit has used up the waiting address, so the second one ends at the root.
    expect(await visit('/login')).toBe('/');
  });

  it('lets the user choose between several projects', async () => {
    await signIn('supervisor');
    // No project is stored yet, so mainAreaGuard denies entry towards the choice of projects, and
    // with two of them none is opened unasked.
    expect(await visit('/')).toBe('/login/projects');
    expect(auth().allowedProjects.map(({ id }) => id)).toEqual(['harbour', 'depot']);
  });

  // The columns are the project of the build, the one stored from before, the address where the
  // visit ends, and the projects on offer. In the first row harbour replaces the stored depot; in
  // the second ferry is not open to the user, and even the stored harbour has to go.
  it.each([
    ['opens the project of the build without a question', 'harbour', 'depot', '/n/5', ['harbour']],
    [
      'offers no other project to who may not open that of the build',
      'ferry',
      'harbour',
      '/login/projects',
      [],
    ],
  ])('%s', async (_, fixed, former, address, offered) => {
    // Stored before the core starts, to show at the end of the case that the false of the build
    // wins over it.
    localStorage.setItem('VeldraPreview', 'true');
    startCore({ routes, korvane: { projectId: fixed, preview: false } });
    TestBed.inject(TranslateService).addLangs(['en']);
    await signIn('supervisor');
    context().project = { id: former, name: 'Former', primaryLanguage: { code: 'en' } };
    expect(await visit('/n/5')).toBe(address);
    expect(auth().allowedProjects.map(({ id }) => id)).toEqual(offered);
    // In the second row offered is an empty list, so its first entry is undefined and no project
    // may be left in the context.
    expect(context().project?.id).toBe(offered[0]);
    expect(TestBed.inject(Config).korvane.preview).toBe(false);
  });

  it('shows why no project opens instead of asking for ever', async () => {
    await signIn('inspector');
    // Whatever has /projects in its address fails, while the sign-in has already gone through. If
    // the guards sent the user round in circles, the visit below would not come to an end.
    watchFetch(({ url }, send) => (url.includes('/projects') ? json({}, 500) : send()));
    expect(await visit('/')).toBe('/login/projects');
    expect(TestBed.inject(UserAccessManager).errorEvent.value?.type).toBe(ErrorType.Server);
  });

  it('says why a new password is demanded of somebody at work', async () => {
    await signIn('inspector');
    // The flag is set after the sign-in, so that mainAreaGuard meets it on a user who is already
    // at work.
    auth().userInfo = { ...auth().userInfo!, changePasswordOnNextLogin: true };
    expect(await visit('/n/5')).toBe('/login');
    const { message } = TestBed.inject(UserAccessManager).deniedEvent.value;
    // The key itself is expected, because the text helper gives it back untranslated in this
    // set-up.
    expect(message).toBe(ShellTK.AuthenticationPasswordChangeRequiredLabel);
  });

  it('asks for one-time codes that are still to be set up, also after a reload', async () => {
    await signIn('enrolling');
    // The outcome of the login is gone by now. The guard creates the set-up error anew and passes
    // it to continueSignIn, so it needs nothing but the state of the session.
    expect(await visit('/n/5')).toBe(`/login/${mfaSegment}`);
  });

  it('brings what is new of user, company and project', async () => {
    await signIn('inspector');
    // Old names are put in place of the real ones, so that each value that changes below must have
    // come from the platform.
    auth().userInfo = { ...auth().userInfo!, firstName: 'Old' };
    context().project = { id: 'harbour', name: 'Old', primaryLanguage: { code: 'en' } };
    comeBack();
    expect(await visit('/n/5')).toBe('/n/5');
    // The user is known, so the screen may open before the refresh has ended; hence the polling.
    await expect.poll(() => auth().userInfo?.firstName).toBe('Ivo');
    await expect.poll(() => context().company?.name).toBe('Harbour Works');
    await expect.poll(() => context().project?.name).not.toBe('Old');
    expect(TestBed.inject(TitleConfig).appTitle).toBe(context().project?.name);
  });

  it('does not wait for a slow platform, whose news come too late for the next project', async () => {
    await signIn('supervisor');
    context().project = { id: 'harbour', name: 'Harbour', primaryLanguage: { code: 'en' } };
    let answer!: (project: Response) => void;
    const isSlow = (url: string) => url.endsWith('/projects/harbour');
    // The request for harbour stays open until the case calls answer itself, while others go
    // through.
    watchFetch(({ url }, send) => (isSlow(url) ? new Promise((resolve) => (answer = resolve)) : send()));
    expect(await visit('/n/5')).toBe('/n/5');
    // The user moves on to another project while the answer for the former one is still on its
    // way.
    context().project = { id: 'depot', name: 'Depot' };
    answer(json({ id: 'harbour', name: 'Harbour' }));
    // Polling would prove nothing here, as the name is right from the start. The pause gives the
    // late answer time to do its harm, if it could.
    await new Promise((resolve) => setTimeout(resolve, 20));
    expect(context().project?.name).toBe('Depot');
  });

  it('leads the native application to the identity provider of the build', async () => {
    startCore({ routes, authProvider: { authorizationEndpoint: 'https://identity.example' } });
    vi.spyOn(TestBed.inject(DeviceService), 'isNative').mockReturnValue(true);
    expect(await visit('/n/5')).toBe(`/login/${identityHoldSegment}`);
    // The state that the guard attaches to its RedirectCommand ends up in the history entry, where
    // Location finds it.
    expect(TestBed.inject(Location).getState()).toMatchObject({ nativeFirstLoad: true });
  });

  // In none of these cases has the platform said anything about the user, so none may be taken for
  // a refusal and end the session.
  it.each([
    ['without a network', noNetwork],
    ['with a network that swallows everything', () => new Promise<Response>(() => undefined)],
    ['with a network that shows its login page', () => html()],
    ['while the platform is busy', () => json({}, 429)],
  ])('stays with the user %s', async (_, answer) => {
    await signIn('inspector');
    context().project = { id: 'harbour', name: 'Harbour', primaryLanguage: { code: 'en' } };
    comeBack();
    watchFetch(answer);
    expect(await visit('/n/5')).toBe('/n/5');
    expect([auth().isAuthenticated, auth().userInfo?.username]).toEqual([true, 'inspector']);
  });

  it.each(['KnUser', 'KnUserPermissions', 'VeldraAllowedProjects', 'VeldraProject'])(
    'finds the way although something odd has come to stand under %s',
    async (key) => {
      await signIn('inspector');
      context().project = { id: 'harbour', name: 'Harbour', primaryLanguage: { code: 'en' } };
      // An empty object is valid JSON of the wrong shape, so catching parse errors alone would not
      // help. It is written after the sign-in and before the new start, which then has to cope
      // with it.
      localStorage.setItem(key, '{}');
      comeBack();
      expect(await visit('/')).toBe('/');
      // Nobody is kept waiting for long: on a slow machine the answer comes after the screen.
      await expect
        .poll(() => [auth().userInfo?.username, context().project?.id])
        .toEqual(['inspector', 'harbour']);
    },
  );

  // The columns are the path, the status, the address kept for later and the message shown. A 401
  // keeps /n/5 and shows nothing; a 403 keeps no address and gives a reason, which for a project
  // is the general text and not the one in the answer.
  it.each([
    ['/me', 401, '/n/5', undefined],
    ['/me', 403, null, 'Blocked'],
    ['/projects/harbour', 403, null, ShellTK.ErrorRequestForbidden],
  ])('signs out whom the platform refuses %s with %i', async (path, status, address, message) => {
    await signIn('inspector');
    context().project = { id: 'harbour', name: 'Harbour', primaryLanguage: { code: 'en' } };
    comeBack();
    watchFetch(({ url }, send) => (url.endsWith(path) ? json({ message: 'Blocked' }, status) : send()));
    await visit('/n/5');
    // The refusal may arrive when the screen is already open, so the end of the visit is not
    // enough to go by.
    await expect.poll(() => TestBed.inject(Router).url).toBe('/login');
    expect(auth().isAuthenticated).toBe(false);
    const access = TestBed.inject(UserAccessManager);
    auth().userInfo = { id: '2', username: 'inspector' };
    expect([access.grantedRedirectURL, access.errorEvent.value?.message]).toEqual([address, message]);
  });

  it('offers a stranger another try when the settings of a fixed tenant do not arrive', async () => {
    const { requests } = watchFetch(noNetwork);
    expect(await visit('/')).toBe('/login');
    expect(TestBed.inject(TenantSettingsService).failure).toBeTruthy();
    // The limit allows for a few attempts, but not for guards that keep asking while the network
    // is away.
    expect(requests.length).toBeLessThan(4);
  });

  describe('where the user chooses the tenant', () => {
    // The outer beforeEach has already started a core. This one starts another with a different
    // configuration, and so has to add the language again.
    beforeEach(() => {
      forgetVisits();
      startCore({ routes, korvane: { tenant: '' } });
      TestBed.inject(TranslateService).addLangs(['en']);
    });

    it('asks for it first', async () => {
      expect(await visit('/')).toBe(`/login/${tenantSelectorSegment}`);
      // Settings alone don't tell whose they are.
      TestBed.inject(Config).korvane.tenantSettings = { name: 'Harbour Works' };
      expect(await visit('/login')).toBe(`/login/${tenantSelectorSegment}`);
    });

    it('takes it from an identity provider', async () => {
      expect(await visit('/login?iss=x&tenant=Default')).toBe('/login?iss=x&tenant=Default');
      // The address keeps the spelling of the link, Default, while the configuration holds the
      // name in lower case.
      expect(TestBed.inject(Config).korvane.tenant).toBe('default');
    });

    it('sends nothing to a host that a link makes up', async () => {
      const { requests } = watchFetch();
      // The %2F decodes to a slash, so the value is no plain name. The empty list of requests
      // shows that it is turned down before anything is sent.
      expect(await visit('/login?iss=x&tenant=evil.test%2F')).toBe(`/login/${tenantSelectorSegment}`);
      expect(requests).toEqual([]);
    });

    it('leaves a signed-in user where the user is', async () => {
      TestBed.inject(Config).korvane.tenant = 'default';
      await signIn('inspector');
      context().project = { id: 'harbour', name: 'Harbour', primaryLanguage: { code: 'en' } };
      // The address stays as it is, but its tenant must not replace the one that the session
      // belongs to.
      expect(await visit('/?iss=x&tenant=bad')).toBe('/?iss=x&tenant=bad');
      expect(TestBed.inject(Config).korvane.tenant).toBe('default');
      expect(auth().isAuthenticated).toBe(true);
    });
  });

  describe('with a project in other languages', () => {
    beforeEach(async () => {
      await signIn('inspector');
      // The alert closes at once; otherwise projectLanguageGuard would wait for a click that no
      // one makes.
      vi.spyOn(TestBed.inject(ModalService), 'openAlert').mockResolvedValue();
    });

    it('ends with a sign-out when it is the only one and none can be spoken', async () => {
      const french = { id: 'harbour', name: 'Port', primaryLanguage: { code: 'fr' } };
      // The platform serves the same French project that is stored, so that a refresh cannot bring
      // back one whose language is spoken.
      watchFetch(({ url }, send) => (url.endsWith('/projects/harbour') ? json(french) : send()));
      context().project = french;
      // No language is left, so the guard shows the alert, finds no second project to choose,
      // signs out and returns false.
      expect(await visit('/')).toBe('/login');
      expect(auth().isAuthenticated).toBe(false);
    });

    it('goes on when a language of an older release was stored and nothing has to change', async () => {
      localStorage.setItem('KnLanguage', 'fr');
      TestBed.inject(TranslateService).use('en');
      context().project = { id: 'harbour', name: 'Harbour', primaryLanguage: { code: 'en' } };
      TestBed.inject(Config).flags['translations'] = false;
      // The stored fr is not among the project's languages, and the flag is off. As the first of
      // them, en, is already spoken, the guard returns true instead of changing the language and
      // cancelling the navigation.
      expect(await visit('/n/5')).toBe('/n/5');
    });
  });
});
