/*
 * Opens the project screen in a browser as a signed-in user with two projects, of which "depot" is
 * the remembered one. The cases vary the address, the stored project, the faults of the platform
 * and the network, then look at the selection, the alert, the address or the stored context.
 * `kept` stands in for the projects on the device.
 */
import { TestBed } from '@angular/core/testing';
import { StoredContext } from '@app/core/context/stored-context';
import { Router } from '@angular/router';
import { ShellTK } from '@app/core/dictionaries/shell';
import { VeldraTK } from '@app/core/dictionaries/veldra';
import { Authentication } from '@app/core/session/auth-service';
import { KeptProjects } from '@app/core/session/project-service';
import { SavedUsersService } from '@app/core/session/saved-users-service';
import { TenantSettingsService } from '@app/core/session/tenant-settings-service';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { causeFault } from '@sdk/testing/local-platform';
import { noNetwork, watchFetch } from '@sdk/testing/watch-fetch';
import { page } from 'vitest/browser';
import { open, startSignIn, url } from '../testing/open-sign-in';

const project = page.getByLabelText(VeldraTK.ProjectLabel);
/**
 * The device holds no project unless a case queues another answer.
 */
const isKept = vi.fn(async () => false);
const kept: KeptProjects = { holds: isKept, remove: vi.fn(async () => undefined) };
const alert = page.getByRole('alert');

describe('kv-select-project', () => {
  beforeEach(async () => {
    startSignIn({ providers: [{ provide: KeptProjects, useValue: kept }] });
    await TestBed.inject(TenantSettingsService).sync();
    const auth = TestBed.inject(Authentication);
    await auth.login({ username: 'supervisor', password: 'veldra-demo-1' }, true);
    // Comes after the login, so that these two replace the list which it may have set.
    auth.allowedProjects = [
      { id: 'harbour', name: 'Harbour' },
      { id: 'depot', name: 'Depot' },
    ];
    TestBed.inject(SavedUsersService).updateProject(auth.userInfo, 'depot');
  });

  // Without the parameter the remembered project is selected; with "false" the selection stays
  // empty and shows its placeholder.
  it.each([
    ['', 'Depot'],
    ['?autofill=false', VeldraTK.SelectProjectPlaceholder],
  ])('opened with "%s", begins with %s', async (query, expected) => {
    await open(`/login/projects${query}`);
    await expect.element(project).toHaveDisplayValue(expected);
  });

  it('opens the project of a link at once', async () => {
    // The link names another project than the remembered one, and wins without a click.
    await open('/login/projects;projectId=harbour');
    await expect.poll(() => url()).toBe('/');
    expect(TestBed.inject(StoredContext).project?.id).toBe('harbour');
  });

  it.each([
    [500, ShellTK.ErrorBusy],
    [403, ShellTK.ErrorRequestForbidden],
  ])('says so when the project does not open: %i', async (status, reason) => {
    await causeFault('/projects/harbour', { status, body: { message: 'projects/harbour' }, times: 2 });
    await open('/login/projects;projectId=harbour');
    await expect.element(alert).toHaveTextContent(reason);
    // The user stays on the screen, because access is granted only after a project has opened.
    expect(url()).toBe('/login/projects;projectId=harbour');
  });

  it('leads back to where the user works without a network', async () => {
    // The same project as the remembered one, so submitting has nothing to open and sends no
    // request.
    TestBed.inject(StoredContext).project = { id: 'depot', name: 'Depot' };
    await open('/login/projects');
    watchFetch(noNetwork);
    await page.getByRole('button', { name: SharedTermsTK.ActionGo }).click();
    await expect.poll(() => url()).toBe('/');
  });

  it('opens another one without a network where the device keeps it', async () => {
    // Differs from the selected "depot", so submitting really has to open a project.
    TestBed.inject(StoredContext).project = { id: 'harbour', name: 'Harbour' };
    // Two answers for two clicks: the first finds nothing on the device and fails, the second
    // finds the project there.
    isKept.mockResolvedValueOnce(false).mockResolvedValueOnce(true);
    await open('/login/projects');
    // Cut off only after the screen has opened, so that just the clicks meet the missing network.
    watchFetch(noNetwork);
    const go = page.getByRole('button', { name: SharedTermsTK.ActionGo });
    await go.click();
    await expect.element(alert).toHaveTextContent(ShellTK.ErrorCheckConnectivity);
    await go.click();
    await expect.poll(() => url()).toBe('/');
    expect(TestBed.inject(StoredContext).project).toMatchObject({ name: 'Depot', offline: true });
    // Opening a kept project must not remove it from the device.
    expect(kept.remove).not.toHaveBeenCalled();
  });

  it('says so when there is no project, and asks again', async () => {
    const auth = TestBed.inject(Authentication);
    // Held back before the list is emptied, so that the retry can restore it.
    const { allowedProjects } = auth;
    auth.allowedProjects = [];
    await open('/login/projects');
    await expect.element(alert).toHaveTextContent(VeldraTK.SelectProjectErrorNoProjects);
    // There is nothing to choose.
    await expect.element(project).not.toBeInTheDocument();
    // As its guard does.
    TestBed.inject(Router).events.subscribe(() => (auth.allowedProjects = allowedProjects));
    // The navigation events of the retry bring the list back before the screen prepares itself
    // again.
    await page.getByRole('button', { name: SharedTermsTK.ActionRetry }).click();
    await expect.element(project).toHaveDisplayValue('Depot');
    // The element of the alert remains on the page; only its message has to be gone.
    await expect.element(alert).toBeEmptyDOMElement();
  });
});
