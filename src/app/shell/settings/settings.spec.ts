/*
 * Renders the settings over the core services and checks which entries a user is offered, and what
 * a refresh or a change of mode does to the stored preview and the page. The open helper prepares
 * the user, the project and the remembered mode before the component exists, and returns the
 * context for later checks. A restart shows as a call of the mocked reload. The mode is changed
 * through the shell's toggleMode, as the frame does it, not by a click on the entry.
 */
import { TestBed } from '@angular/core/testing';
import { StoredContext } from '@app/core/context/stored-context';
import { ShellTK } from '@app/core/dictionaries/shell';
import { VeldraTK } from '@app/core/dictionaries/veldra';
import { EditedDataService } from '@app/core/edited-data/edited-data-service';
import { Authentication } from '@app/core/session/auth-service';
import { ShellService } from '@app/core/shell/shell-service';
import { forgetVisits, startCore } from '@app/core/testing/start-core';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { WindowWrapper } from '@library/foundation/device/window-wrapper';
import { ModalService } from '@library/kit/modal/modal.service';
import { TranslateService } from '@ngx-translate/core';
import { PermissionAction, UserInfo } from '@sdk';
import { page } from 'vitest/browser';
import { ContentUpdates } from '../updates/content-updates';
import { Settings } from './settings';

const { Read } = PermissionAction;

const languages = [{ code: 'it' }, { code: 'fr' }];
const projects = ['harbour', 'depot'].map((id) => ({ id, name: id }));

/**
 * What a case changes about an ordinary visit: the options for startCore, the user's roles and the
 * mode remembered from before.
 */
interface Circumstances {
  core?: Parameters<typeof startCore>[0];
  roles?: string[];
  preview?: boolean;
}

describe('kv-settings', () => {
  // Shared by the tests, so open clears its calls each time.
  const reload = vi.fn();
  const entry = (name: string) => page.getByText(name, { exact: true });

  async function open({ core, roles = [], preview = false }: Circumstances = {}) {
    forgetVisits();
    reload.mockClear();
    // Only the reload is fake. The storages are the browser's own, which lets a later test make
    // them fail through their prototype.
    const window = { navigator, localStorage, sessionStorage, location: { reload } };
    // The spread comes last, so a case with providers of its own would replace this window instead
    // of adding to it.
    startCore({ providers: [{ provide: WindowWrapper, useValue: window }], ...core });
    TestBed.inject(TranslateService).addLangs(['en', 'it']);
    const auth = TestBed.inject(Authentication);
    localStorage.setItem('KnToken', 'token');
    auth.userInfo = { id: '1', username: 'ivo', firstName: 'Ivo', roles } as UserInfo;
    // Turns projects/? into the path ['projects', '?'] with the right to read.
    auth.userPermissions = ['me', 'projects/?'].map((path) => ({
      path: path.split('/'),
      actions: [{ name: Read }],
    }));
    auth.allowedProjects = projects;
    const context = TestBed.inject(StoredContext);
    context.project = { ...projects[0], primaryLanguage: { code: 'en' }, languages };
    // Has to be set before the component is created, because a remembered preview is judged as
    // soon as the settings start.
    context.preview = preview;
    const fixture = TestBed.createComponent(Settings);
    await fixture.whenStable();
    return context;
  }

  const change = VeldraTK.SettingsActionChangeProject;
  const previewMode = VeldraTK.SettingsActionChangeMode;
  // The profile goes by the user's first name. It differs from the username ivo by its capital.
  const all = [SharedTermsTK.ActionRefresh, change, 'Ivo', SharedTermsTK.ActionLogout];
  // One flag for each of the four entries above, so together they leave an empty list.
  const flags = { hideRefreshApp: true, hideChangeProject: true, hideMyProfile: true, hideLogout: true };

  // In the third case the role alone would allow the preview, but the build has set it to false,
  // which fixes the mode and removes the entry.
  it.each<[string, Circumstances, string[]]>([
    ['everything to everybody', {}, all],
    ['the preview to previewers', { roles: ['Previewer'] }, [previewMode, ...all]],
    ['no choice that the build makes', { roles: ['Previewer'], core: { korvane: { preview: false } } }, all],
    [
      'languages where the tenant wants them',
      { core: { flags: { translations: true } } },
      [ShellTK.ChangeLanguageTitle, ...all],
    ],
    ['nothing that the build hides', { core: { flags } }, []],
  ])('offers %s', async (_, circumstances, expected) => {
    await open(circumstances);
    const entries = [ShellTK.ChangeLanguageTitle, previewMode, ...all];
    // Looks for the names not expected as well, so an entry too many fails like a missing one.
    // Both lists are sorted, as the order on the page does not matter here.
    await expect.poll(() => entries.filter((name) => entry(name).query()).sort()).toEqual(expected.sort());
  });

  it('starts the application anew, but asks first when something would get lost', async () => {
    await open();
    // The first question is answered with no, so the edited data must survive and nothing may
    // reload; the second answer, yes, lets both go.
    const confirm = vi.spyOn(TestBed.inject(ModalService), 'openConfirm').mockResolvedValueOnce(false);
    const editedData = TestBed.inject(EditedDataService);
    editedData.setEditedStatus({}, true);
    await entry(SharedTermsTK.ActionRefresh).click();
    expect(reload).not.toHaveBeenCalled();
    confirm.mockResolvedValueOnce(true);
    await entry(SharedTermsTK.ActionRefresh).click();
    expect(reload).toHaveBeenCalledOnce();
    expect(editedData.edited).toBe(false);
  });

  it('changes between preview and production when the frame asks for it, and says what that breaks off', async () => {
    const context = await open({ roles: ['Previewer'], preview: true });
    // This promise never settles, so there is work to lose for the whole test and the question has
    // to carry the warning.
    void TestBed.inject(EditedDataService).follow(new Promise(() => undefined));
    const confirm = vi.spyOn(TestBed.inject(ModalService), 'openConfirm').mockResolvedValueOnce(true);
    TestBed.inject(ShellService).toggleMode.next();
    // Impatiently, once more.
    TestBed.inject(ShellService).toggleMode.next();
    await expect.poll(() => reload.mock.calls.length).toBe(1);
    expect(context.preview).toBe(false);
    const message = expect.stringContaining(ShellTK.UnsavedChangesModalMessage);
    // Both requests came before the first was answered; the second must not open another question.
    expect(confirm).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ message }));
  });

  it.each([true, false])(
    'changes the mode of an offline project only with its content: %s',
    async (isThere) => {
      const context = await open({ roles: ['Previewer'] });
      // Made offline so that the change depends on the installation; otherwise it would go through
      // without one.
      context.project = { ...projects[0], offline: true };
      vi.spyOn(TestBed.inject(ModalService), 'openConfirm').mockResolvedValue(true);
      const install = vi.spyOn(TestBed.inject(ContentUpdates), 'install').mockResolvedValue(isThere);
      TestBed.inject(ShellService).toggleMode.next();
      // Waits until the installation has settled. With false the expected state is the same as at
      // the beginning, so the next check would otherwise pass before anything had happened.
      await expect.poll(() => install.mock.settledResults.length).toBe(1);
      // With the content there this is [true, 1], without it [false, 0]: no new mode and no
      // restart.
      await expect
        .poll(() => [context.preview, reload.mock.calls.length])
        .toEqual([isThere, Number(isThere)]);
    },
  );

  it('says that the mode stays where the device has no room to remember another one', async () => {
    const context = await open({ roles: ['Previewer'] });
    const modals = TestBed.inject(ModalService);
    vi.spyOn(modals, 'openConfirm').mockResolvedValue(true);
    const alert = vi.spyOn(modals, 'openAlert');
    vi.spyOn(console, 'error').mockReturnValue();
    vi.spyOn(console, 'warn').mockReturnValue();
    // Replaced only after open, which writes to the storage itself. On the prototype it affects
    // localStorage and sessionStorage alike.
    vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
      throw new DOMException('Full', 'QuotaExceededError');
    });
    TestBed.inject(ShellService).toggleMode.next();
    // The alert marks the end of the failed attempt; the former mode is restored right after it is
    // opened, without waiting for it to close.
    await expect.poll(() => alert.mock.calls.length).toBe(1);
    expect([context.preview, reload.mock.calls.length]).toEqual([false, 0]);
  });

  // Without the role, opening the settings is enough: the preview is switched off and the page
  // reloads once, with no question.
  it('takes back who may no longer see the preview', async () => {
    const context = await open({ preview: true });
    expect([context.preview, reload.mock.calls.length]).toEqual([false, 1]);
  });
});
