/*
 * Tests the questions and refusals that a link can raise, with the dialogs really shown in a
 * browser. Each test starts a call without awaiting it, finds the dialog on the page, presses a
 * button and only then awaits the outcome. Awaiting the call first would block for good, since it
 * settles with the answer.
 */
import { TestBed } from '@angular/core/testing';
import { StoredContext } from '@app/core/context/stored-context';
import { ShellTK } from '@app/core/dictionaries/shell';
import { VeldraTK } from '@app/core/dictionaries/veldra';
import { EditedDataService } from '@app/core/edited-data/edited-data-service';
import { Authentication } from '@app/core/session/auth-service';
import { ProjectService } from '@app/core/session/project-service';
import { forgetVisits, startCore } from '@app/core/testing/start-core';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { ModalContainer } from '@library/kit/modal/modal-container/modal-container';
import { TranslateService } from '@ngx-translate/core';
import { page } from 'vitest/browser';
import { ExternalLinkService } from './external-link-service';

/**
 * Buttons are found by their dictionary keys, which ngx-translate shows where a translation is
 * missing.
 */
const press = (name: string) => page.getByRole('button', { name }).click();

beforeEach(() => {
  forgetVisits();
  startCore();
  TestBed.createComponent(ModalContainer);
});

it('shows the name of a project as it is written', async () => {
  const message = { [VeldraTK.ExternalGuardModalWrongProjectMessage]: 'Go to {{name}}?' };
  const translate = TestBed.inject(TranslateService);
  translate.setTranslation('en', message);
  translate.use('en');
  // Holds characters that mean something in HTML. The test looks for them as plain text, so it
  // fails if the name is escaped twice or taken for markup.
  const name = 'Pier <b>A</b> & "B"';
  // Project 7 is already in the list, so the name is found without fetching the projects again.
  vi.spyOn(TestBed.inject(Authentication), 'allowedProjects', 'get').mockReturnValue([{ id: '7', name }]);
  TestBed.inject(StoredContext).project = { id: '6', name: 'Quay' };
  const answer = TestBed.inject(ExternalLinkService).validateProject('7');
  await expect.element(page.getByText(`Go to ${name}?`)).toBeVisible();
  await press(SharedTermsTK.ActionConfirm);
  expect(await answer).toBe(false);
});

it('leaves who rather lets an upload end in the present project', async () => {
  const other = { id: '7', name: 'Pier' };
  vi.spyOn(TestBed.inject(Authentication), 'allowedProjects', 'get').mockReturnValue([other]);
  vi.spyOn(TestBed.inject(ProjectService), 'read').mockResolvedValue(other);
  const context = TestBed.inject(StoredContext);
  context.project = { id: '6', name: 'Quay' };
  // A promise that never settles keeps the upload going for the whole test, so that leaving has to
  // be asked about.
  void TestBed.inject(EditedDataService).follow(new Promise(() => undefined));
  // The expectation is attached before the button is pressed. Otherwise the rejection could come
  // while nobody handles it, and the run would report it as an error.
  const stay = expect(TestBed.inject(ExternalLinkService).selectProject('7')).rejects.toThrow(
    'User Cancelled',
  );
  await press(ShellTK.DontLeaveLabel);
  await stay;
  expect(context.project.id).toBe('6');
});

// Each row differs from the build in one point only. The company is checked before the project, so
// the second row has to keep the build's own company to get as far as the project's message.
it.each([
  ['company', 'acme', 'harbour', VeldraTK.ExternalGuardModalFixedTenantMessage],
  ['project', 'default', 'depot', VeldraTK.ExternalGuardModalFixedProjectMessage],
])('says that a link leads to another %s than that of the build', async (_, tenant, project, message) => {
  // Starts again with a project named by the build, so the modal container has to be created anew
  // as well.
  startCore({ korvane: { projectId: 'harbour' } });
  TestBed.createComponent(ModalContainer);
  const links = TestBed.inject(ExternalLinkService);
  // The build's own company and project pass without a dialog; if one opened, this line would
  // never finish.
  await links.refuseClosed('default', 'harbour');
  const refusal = expect(links.refuseClosed(tenant, project)).rejects.toThrow('User Cancelled');
  await expect.element(page.getByText(message)).toBeVisible();
  await press(SharedTermsTK.ActionOk);
  await refusal;
});
