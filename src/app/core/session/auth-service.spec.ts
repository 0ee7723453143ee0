/*
 * Takes users through sign-in, refresh and sign-out against the local platform, and checks what
 * the session, the storage and the dialogs hold afterwards. Failures and answers that the platform
 * would not give by itself come from a replaced `fetch` or from spies on the client and the modal
 * service. The tests meet in `localStorage`, in the mutable configuration and in the services of
 * the current injector, so the setup forgets earlier visits before it starts the core. Where
 * unsaved work matters, the number of questions asked counts as much as the result.
 */
import { TestBed } from '@angular/core/testing';
import { ModalService } from '@library/kit/modal/modal.service';
import { Client, ErrorType, KnRequestError, MeClient, PermissionAction, TokenStorage } from '@sdk';
import { connection } from '@sdk/testing/local-platform';
import { html, json, noNetwork, watchFetch } from '@sdk/testing/watch-fetch';
import { Config } from '../config/app-config';
import { StoredContext } from '../context/stored-context';
import { ShellTK } from '../dictionaries/shell';
import { EditedDataService } from '../edited-data/edited-data-service';
import { getBucketDocumentsPath, getProjectPath, getUsersPath } from '../permissions/resource-paths';
import { Restart } from '../restart/restart';
import { TitleConfig } from '../shell/title-config';
import { forgetVisits, startCore } from '../testing/start-core';
import { Authentication } from './auth-service';
import { SavedUsersService } from './saved-users-service';
import { SessionEnd } from './session-end';
import { LogoutCleanupStep } from './logout-cleanup-step';
import { SsoService } from './sso-service';
import { TenantSettingsService } from './tenant-settings-service';
import { UserAccessManager } from './user-access-manager';

const password = 'veldra-demo-1';

/**
 * Looked up at the call and not kept in a constant: tests get new instances, and some call
 * `startCore` a second time half-way.
 */
const auth = () => TestBed.inject(Authentication);
const sessionEnd = () => TestBed.inject(SessionEnd);

/**
 * The tenant settings have to be there first: `isMfaSetupRequired` answers false without them, so
 * that a user who must set up one-time codes would pass as fully signed in. Rejects with whatever
 * `login` rejects with.
 */
async function signIn(username: string): Promise<void> {
  await TestBed.inject(TenantSettingsService).sync();
  await auth().login({ username, password });
}

describe('AuthService', () => {
  beforeEach(() => {
    forgetVisits();
    // The catch-all route gives any address that a sign-out or a refusal navigates to something to
    // match.
    startCore({ routes: [{ path: '**', children: [] }] });
  });

  it('signs in with a password, and still knows the user after a restart', async () => {
    const { deniedEvent } = TestBed.inject(UserAccessManager);
    deniedEvent.next({ message: 'Your session has ended.' });
    await signIn('inspector');
    // `signIn` calls `moveOn` as soon as the credentials are accepted, so the message about the
    // last session is gone by now.
    expect(deniedEvent.value).toEqual({});
    // Starts the core anew without another login: what the following lines find has to come out of
    // the storage.
    startCore();
    expect(auth().isAuthenticated).toBe(true);
    expect(auth().userInfo?.username).toBe('inspector');
    expect(auth().getClaimValues('certificate')).toEqual(['scaffolds']);
    const documents = getBucketDocumentsPath('harbour', 'incidents');
    expect(auth().getGrantedInfoWithoutCondition(documents, PermissionAction.Add).granted).toBe(true);
    expect(auth().getGrantedInfoWithoutCondition(getUsersPath(), PermissionAction.Add).granted).toBe(false);
  });

  it('says why the platform refuses', async () => {
    const refused = auth().login({ username: 'former', password: 'veldra-demo-1' });
    await expect(refused).rejects.toMatchObject({ message: 'The account is not active', code: 400 });
    expect(auth().isAuthenticated).toBe(false);
    // `toSignInError` prefers the text of `explainDelay` to the body. The empty body of the 429
    // shows it: with neither `error_description` nor `statusText` to read, the message would
    // otherwise end as the unknown error.
    for (const [answer, reason] of [
      [noNetwork, ShellTK.ErrorCheckConnectivity],
      [() => html(502), ShellTK.ErrorCheckConnectivity],
      [() => json({}, 429), ShellTK.ErrorBusy],
    ] as const) {
      watchFetch(answer);
      await expect(auth().login({ username: 'inspector', password })).rejects.toThrow(reason);
    }
  });

  it('asks for a one-time code, and signs in with it', async () => {
    // The password is right, but the answer carries a challenge: `authenticate` ends the previous
    // session, puts the limited token back and throws before any user is read.
    const refused = signIn('careful');
    await expect(refused).rejects.toMatchObject({ code: 401, data: { mfaStatus: 'MfaVerifyRequired' } });
    expect(auth().isAuthenticated).toBe(false);
    const answer = await fetch(`${connection.baseUrl}/_local/one-time-code/careful`);
    const { code } = (await answer.json()) as { code: string };
    // No user is known at this point, so the code counts as a new sign-in and not as the end of
    // one: `signIn` forgets the former user and sets the provider afresh.
    await auth().login({ mfa_token: code });
    expect(auth().userInfo?.username).toBe('careful');
    // The `userInfo` setter blanks `virtualMfaCode` before the session gets the user, so the
    // secret must not turn up in the storage.
    expect(JSON.stringify(localStorage)).not.toContain('JBSWY3DPEHPK3PXP');
  });

  // Here the token and the user are already in place when `demandNextStep` throws. That is why the
  // login rejects while `isAuthenticated` is true, unlike with a challenge for a one-time code.
  it.each([
    ['newcomer', { passwordChangeRequired: true }],
    ['enrolling', { mfaStatus: 'MfaSetupRequired' }],
  ])('leaves %s signed in for the step that is still to be done', async (username, data) => {
    await expect(signIn(username)).rejects.toMatchObject({ type: ErrorType.Unauthorized, data });
    expect(auth().isAuthenticated).toBe(true);
    expect(auth().userInfo?.username).toBe(username);
  });

  // With a known user, a one-time code ends a sign-in that has begun. `authenticate` answers no
  // provider for it and `rememberMe` is not passed again, so storing either would wipe what the
  // first step had kept; `isEnd` prevents both.
  it('keeps the provider and the remembered name of who sets up one-time codes', async () => {
    await expect(signIn('enrolling')).rejects.toMatchObject({ data: { mfaStatus: 'MfaSetupRequired' } });
    const { korvane } = TestBed.inject(Config);
    korvane.tenantSettings = { ...korvane.tenantSettings!, rememberMe: true };
    const [sso, savedUsers] = [TestBed.inject(SsoService), TestBed.inject(SavedUsersService)];
    sso.authenticatedProviderId = '1';
    savedUsers.add('enrolling');
    vi.spyOn(TestBed.inject(Client), 'authenticateWithVirtualMfa').mockResolvedValue({} as never);
    const answer = auth().login({ mfa_token: '123456' });
    // The outcome is of no interest: the replaced call sets up nothing at the platform, so
    // `demandNextStep` may well ask for the setup again.
    await answer.catch(() => undefined);
    expect([sso.authenticatedProviderId, savedUsers.users.length]).toEqual(['1', 1]);
  });

  it('ends the part of the provider also for who has lost the network on the way in', async () => {
    // Stands in for the exchange of the code: it stores a token that is good for an hour
    // (3,600,000 ms), so the sign-in gets past `authenticate` and first fails when it reads the
    // user.
    vi.spyOn(TestBed.inject(Client), 'authenticateWithCode').mockImplementation(async () => {
      const expiresAt = new Date(Date.now() + 3_600_000).toISOString();
      return Object.assign(TestBed.inject(TokenStorage), { token: 'token', expiresAt }) as never;
    });
    watchFetch(noNetwork);
    await expect(auth().login({ code: 'x', provider_id: '1' })).rejects.toThrow(
      ShellTK.ErrorCheckConnectivity,
    );
    // The provider is stored before `refreshUser` runs. Were it stored after, this user would hold
    // a token, but a sign-out would not know whose part to end.
    expect([auth().isAuthenticated, TestBed.inject(SsoService).authenticatedProviderId]).toEqual([true, '1']);
  });

  it('lets no news start the page anew before the user is in', async () => {
    const restart = TestBed.inject(Restart);
    await TestBed.inject(TenantSettingsService).sync();
    const entering = auth().login({ username: 'inspector', password });
    // Checked without awaiting the login: `follow` has to register the running sign-in at the call
    // itself, not at some later turn.
    expect(restart.isUnused).toBe(false);
    await entering;
    expect(restart.isUnused).toBe(true);
  });

  it('remembers also whom the platform can’t tell yet', async () => {
    await TestBed.inject(TenantSettingsService).sync();
    const { korvane } = TestBed.inject(Config);
    korvane.tenantSettings = { ...korvane.tenantSettings!, rememberMe: true };
    // Fails the first read of the user, after the token has arrived. The name to remember can then
    // come from the credentials alone, which the `catch` in `signIn` hands to `rememberUser`.
    vi.spyOn(TestBed.inject(MeClient), 'get').mockRejectedValueOnce(new KnRequestError(''));
    await expect(auth().login({ username: 'inspector', password }, true)).rejects.toThrow();
    expect(TestBed.inject(SavedUsersService).users).toMatchObject([{ username: 'inspector' }]);
  });

  it('takes nothing of a sign-in that was given up half-way into the next', async () => {
    await expect(signIn('newcomer')).rejects.toMatchObject({ data: { passwordChangeRequired: true } });
    TestBed.inject(StoredContext).project = { id: 'harbour', name: 'Harbour' };
    await expect(signIn('careful')).rejects.toMatchObject({ data: { mfaStatus: 'MfaVerifyRequired' } });
    expect(auth().userInfo).toBeNull();
    expect(TestBed.inject(StoredContext).project).toBeNull();
    const tokens = ['KnToken', 'KnLimitedToken', 'KnRefreshToken'];
    // `authenticate` reads the limited token before it ends the session and sets it again
    // afterwards. The full and the refresh token of the first user have to go, and the limited one
    // has to stay for the code.
    expect(tokens.filter((key) => localStorage.getItem(key))).toEqual(['KnLimitedToken']);
  });

  it('offers the projects that claims and permissions leave', async () => {
    await signIn('inspector');
    auth().allowedProjects = [
      { id: 'harbour', name: 'Harbour' },
      { id: 'depot', name: 'Depot' },
    ];
    expect(auth().allowedProjects.map(({ id }) => id)).toEqual(['harbour']);
    // The claim now rules out harbour, while depot passes the claim but still fails another
    // condition of the filter. All conditions must hold, so nothing is left.
    auth().userInfo = { id: '2', username: 'inspector', claims: [{ type: 'ProjectId', value: 'depot' }] };
    expect(auth().allowedProjects).toEqual([]);
  });

  describe('when the user signs out', () => {
    it('forgets everything at once, before the sign-in area opens', async () => {
      await signIn('inspector');
      const known: boolean[] = [];
      auth().logouts.subscribe(() => known.push(!!auth().userInfo));
      vi.spyOn(TestBed.inject(UserAccessManager), 'deny').mockImplementation(async () => {
        known.push(auth().isAuthenticated || !!auth().userInfo || auth().userPermissions.length > 0);
      });
      expect(await auth().logout()).toBe(true);
      // The first entry comes from `logouts`, where subscribers can still read the user; the
      // second from `deny`, by which time token, user and permissions must all be gone.
      expect(known).toEqual([true, false]);
      expect(Object.keys(localStorage).filter((key) => /^Kn/.test(key))).toEqual([]);
    });

    it('leaves nothing of the work behind', async () => {
      await signIn('inspector');
      const [context, title] = [TestBed.inject(StoredContext), TestBed.inject(TitleConfig)];
      const step = TestBed.inject(LogoutCleanupStep);
      step.run();
      // The second run is deliberate: repeating the step must not change the outcome below.
      step.run();
      context.project = { id: 'harbour', name: 'Harbour' };
      context.preview = true;
      context.pins = [{ pin: '', tenent: 'default', userId: '2', fingerprint: false, timeout: 1 }];
      title.appTitle = 'Harbour';
      await auth().logout();
      // Project, preview and title return to their defaults, but the one pin survives the
      // sign-out.
      expect([context.project, context.preview, context.pins.length, title.appTitle]).toEqual([
        null,
        false,
        1,
        'Korvane',
      ]);
    });

    it('drops what an earlier request still brings', async () => {
      await signIn('inspector');
      const refresh = auth().refreshUser();
      await auth().clear();
      // `clear` comes while the two reads are under way, so `isCurrent()` turns false and
      // `refreshUser` returns before it writes anything. A read that fails instead counts as the
      // same result.
      expect(await refresh.catch(() => false)).toBe(false);
      expect(auth().userInfo).toBeNull();
    });

    it('asks once about unsaved changes, however many requests are refused meanwhile', async () => {
      TestBed.inject(EditedDataService).setEditedStatus({}, true);
      const answers: ((answer: boolean) => void)[] = [];
      const question = () => new Promise<boolean>((resolve) => answers.push(resolve));
      vi.spyOn(TestBed.inject(ModalService), 'openConfirm').mockImplementation(question);
      // Both calls come while the first question is open: they share one dialog and its answer.
      // Once it is answered, a further sign-out asks again.
      const logouts = [auth().logout(), auth().logout({ askConfirmation: true })];
      expect(answers).toHaveLength(1);
      answers[0](false);
      expect(await Promise.all(logouts)).toEqual([false, false]);
      void auth().logout();
      expect(answers).toHaveLength(2);
    });

    it('leads nobody back into a project that was refused', async () => {
      await signIn('inspector');
      const saved = TestBed.inject(SavedUsersService);
      await saved.rememberUser(auth().userInfo, true);
      saved.updateProject(auth().userInfo, 'harbour');
      await sessionEnd().endIfProjectRefused(new KnRequestError('', ErrorType.Forbidden, {}, 403));
      expect(auth().userInfo).toBeNull();
      // `signIn` reads this saved project to fetch it ahead, so leaving it would point the next
      // sign-in at the refused project again.
      expect(saved.userProject({ username: 'inspector' })).toBeUndefined();
    });

    it('asks whoever stays to finish first no more, until nothing is unsaved', async () => {
      await signIn('inspector');
      const editedData = TestBed.inject(EditedDataService);
      editedData.setEditedStatus({}, true);
      const ask = vi.spyOn(TestBed.inject(ModalService), 'openConfirm').mockResolvedValue(false);
      const refusal = new KnRequestError('', ErrorType.Unauthorized, {}, 401);
      const end = async () => [await sessionEnd().logoutUnknown(), await sessionEnd().endIfRefused(refusal)];
      // The user chose to stay, so `logoutUnknown` answers false, yet `endIfRefused` still answers
      // true. The second `end()` must not open another dialog.
      expect(await end()).toEqual([false, true]);
      await end();
      expect(ask).toHaveBeenCalledOnce();
      await auth().logout();
      expect(ask, 'by the user').toHaveBeenCalledTimes(2);
      editedData.clearEdited();
      const user = localStorage.getItem('KnUser')!;
      // Imitates a sign-out in another tab, which shares this storage. The value is put back below
      // so that the session is this tab's own again.
      localStorage.removeItem('KnUser');
      expect(await sessionEnd().logoutUnknown(), 'in another tab').toBe(false);
      localStorage.setItem('KnUser', user);
      expect(await sessionEnd().logoutUnknown()).toBe(true);
      expect(ask).toHaveBeenCalledTimes(2);
    });

    it('asks anew in the next session of who had stayed in the last', async () => {
      const ask = vi.spyOn(TestBed.inject(ModalService), 'openConfirm').mockResolvedValue(false);
      const fill = () => TestBed.inject(EditedDataService).setEditedStatus({}, true);
      await signIn('inspector');
      fill();
      await sessionEnd().logoutUnknown();
      ask.mockResolvedValueOnce(true);
      await auth().logout();
      await signIn('inspector');
      TestBed.inject(EditedDataService).clearEdited();
      fill();
      await sessionEnd().logoutUnknown();
      // One question for the refusal, one for the user's own sign-out, which is confirmed, and one
      // for the refusal in the new session: the earlier choice to stay does not carry over.
      expect(ask).toHaveBeenCalledTimes(3);
    });
  });

  it.each([
    ['succeeds', 0],
    ['fails', 1],
  ])('signs out after a running save, and when it %s asks %i times', async (end, questions) => {
    await signIn('inspector');
    const ask = vi.spyOn(TestBed.inject(ModalService), 'openConfirm').mockResolvedValue(true);
    const [editedData, screen] = [TestBed.inject(EditedDataService), {}];
    editedData.setEditedStatus(screen, true);
    const save = Promise.withResolvers<void>();
    // Keeps the rejection in the failing case from surfacing as unhandled; the sign-out follows
    // the save by itself.
    editedData.followSave(save.promise).catch(() => undefined);
    const logout = auth().logout({ askConfirmation: true });
    await Promise.resolve();
    expect([auth().isAuthenticated, ask.mock.calls.length]).toEqual([true, 0]);
    if (end === 'fails') save.reject(new Error('No'));
    else {
      // A successful save clears the edited state before it resolves, so the waiting sign-out
      // finds nothing to ask about. After a failed one the edit remains, and one question follows.
      editedData.setEditedStatus(screen, false);
      save.resolve();
    }
    expect(await logout).toBe(true);
    expect([auth().isAuthenticated, ask.mock.calls.length]).toEqual([false, questions]);
  });

  it('says what a sign-out breaks off, but holds nobody for it whose session is over', async () => {
    await signIn('inspector');
    const ask = vi.spyOn(TestBed.inject(ModalService), 'openConfirm').mockResolvedValue(false);
    // Work that never finishes, with no edited screen: enough for a question when the user signs
    // out, but `logoutUnknown` goes ahead without one.
    void TestBed.inject(EditedDataService).follow(new Promise(() => undefined));
    expect(await auth().logout({ askConfirmation: true })).toBe(false);
    expect(ask.mock.lastCall![0]!.message).toBe(ShellTK.UnsavedChangesModalMessage);
    expect(await sessionEnd().logoutUnknown()).toBe(true);
    expect(ask).toHaveBeenCalledOnce();
  });

  it('never takes anything of one tenant to another', async () => {
    // Starts without a tenant, because the test sets and changes it while the core is running.
    startCore({ korvane: { tenant: undefined } });
    const { korvane } = TestBed.inject(Config);
    korvane.tenant = 'default';
    await signIn('inspector');
    const harbour = { id: 'harbour', name: 'Harbour' };
    auth().allowedProjects = [harbour];
    TestBed.inject(StoredContext).project = harbour;
    korvane.tenant = 'other';
    expect(korvane.projectId).toBe('');
    const { requests } = watchFetch();
    await TestBed.inject(TenantSettingsService).sync();
    expect(requests[0].headers.get('authorization')).toMatch(/^KORVANE /);
    expect(auth().isAuthenticated).toBe(false);
    // Each tenant counts its users anew.
    await signIn('inspector');
    // `refreshUser` drops the project list when the user's id differs, which ids that repeat
    // between tenants can't guarantee. The list must be gone all the same.
    expect(auth().allowedProjects).toEqual([]);
  });

  it('knows no project before anybody has signed in', () => {
    auth().allowedProjects = [{ id: 'harbour', name: 'Harbour' }];
    // The getter looks for a token first, so a list that was set without one stays hidden.
    expect(auth().allowedProjects).toEqual([]);
    expect(auth().getGrantedInfoWithoutCondition(getProjectPath('harbour'), PermissionAction.Read)).toEqual({
      granted: false,
      fieldsPermissions: {},
    });
  });
});
