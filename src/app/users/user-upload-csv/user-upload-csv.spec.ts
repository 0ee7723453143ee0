/*
 * Drives the upload screen in a browser, inside a host with a modal container, while the CSV
 * request is faked. The open helper starts a session for admin, replaces navigation and the
 * request, and chooses a file; the tests then press Create and look at toasts, rows and requests.
 * The function given to open decides how the platform answers: not until aborted, with refusals,
 * or with nobody created. The reload subject and its counter are shared by the tests, so open has
 * to run first to set the counter back.
 */
import { Component } from '@angular/core';
import { ComponentFixture, TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { VeldraTK } from '@app/core/dictionaries/veldra';
import { startUsers } from '@app/core/users/testing/start-users';
import { TableContainerManager } from '@library/filters-tables/container/table-container-manager';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { ModalContainer } from '@library/kit/modal/modal-container/modal-container';
import { ModalService } from '@library/kit/modal/modal.service';
import { ToastService } from '@library/kit/toast/toast.service';
import { UserProvisioningTK } from '@library/user-provisioning/dictionary';
import { UserCsvUploadType } from '@library/user-provisioning/form-controls/users-upload-form-controls';
import { UserControlService } from '@library/user-provisioning/user-control-service';
import { KnRequestError, PermissionAction, RequestOptions, UsersBulkResult, UsersClient } from '@sdk';
import { Subject } from 'rxjs';
import { page, userEvent } from 'vitest/browser';
import { UserUploadCsv } from './user-upload-csv';

@Component({
  imports: [ModalContainer, UserUploadCsv],
  template: `
    <kv-user-upload-csv [action]="action" [uploadType]="type" />
    <kn-modal-container />
  `,
})
class Host {
  readonly action = PermissionAction.Add as const;
  readonly type = UserCsvUploadType.ADVANCED;
}

const file = new File(['Username'], 'people.csv');
const create = () => page.getByRole('button', { name: SharedTermsTK.ActionCreate, exact: true }).click();
/**
 * A function, so that a poll sees the newest toast of the moment and not that of the first look.
 */
const toast = () => TestBed.inject(ToastService).toasts().at(-1)?.message;
const patience = page.getByText(VeldraTK.UsersUploadModalMessage);

const reload = new Subject<void>();
let reloaded: number;
let screen: ComponentFixture<Host>;

/**
 * Leaves the screen with a file chosen but not sent. It returns the spy on the request, and left
 * as a function, since the count of navigations is wanted later than this.
 */
async function open(upload: (options?: RequestOptions) => Promise<UsersBulkResult>) {
  await startUsers('admin', [{ provide: TableContainerManager, useValue: { reload } }]);
  const left = vi.spyOn(TestBed.inject(Router), 'navigate').mockResolvedValue(true);
  const send = vi
    .spyOn(UsersClient.prototype, 'bulkAddCsv')
    .mockImplementation((_file, _extra, options) => upload(options));
  // Set back before the screen exists, so that a test counts just the reloads that it causes
  // itself.
  reloaded = 0;
  screen = TestBed.createComponent(Host);
  await create();
  await expect.element(page.getByText(VeldraTK.UsersAddMultipleBasicCSVMessage)).toBeVisible();
  // Create was pressed without a file: the screen has to ask for one and send nothing.
  expect(send).not.toHaveBeenCalled();
  await userEvent.upload(document.querySelector<HTMLElement>('input[type=file]')!, file);
  return { send, left: () => left.mock.calls.length };
}

/**
 * A call with 3 gives the indexes 0 to 2 and the messages "Wrong 0" to "Wrong 2". Without a user
 * the entries have no record, so the result can list them but not offer them for correction.
 */
const failed = (count: number, user?: object): UsersBulkResult => ({
  successCount: 2,
  errors: Array.from({ length: count }, (_, index) => ({ index, errorMessage: `Wrong ${index}`, user })),
});

// Subscribed once, because the subject outlives the single test: a subscription in open would
// count one reload several times.
beforeAll(() => void reload.subscribe(() => reloaded++));

/**
 * Stands for a platform that does not answer: the promise stays pending until the signal aborts,
 * then rejects with the reason of the signal, as fetch does.
 */
const untilAborted = (options?: RequestOptions) =>
  new Promise<never>((_, reject) =>
    options!.signal!.addEventListener('abort', () => reject(options!.signal!.reason)),
  );

it('says that users may exist although the screen has gone', async () => {
  const { send } = await open(untilAborted);
  await create();
  await expect.poll(() => send.mock.calls.length).toBe(1);
  screen.destroy();
  // Looked at without waiting, so the toast and the reload have to come from the destruction
  // itself and not from the rejected request, which follows later.
  expect([toast(), reloaded]).toEqual([VeldraTK.UsersUploadCancelledToast, 1]);
  await expect.poll(() => send.mock.settledResults[0].type).toBe('rejected');
  // The late rejection must not add a second toast to the one about the cancelling.
  expect(TestBed.inject(ToastService).toasts()).toHaveLength(1);
});

it('can be cancelled by whoever closes the request for patience, and tried again', async () => {
  const { send, left } = await open(untilAborted);
  await create();
  await expect.element(patience).toBeVisible();
  expect(document.querySelector('form')!.inert).toBe(true);
  // As any navigation does.
  TestBed.inject(ModalService).closeAll();
  await expect.poll(toast).toBe(VeldraTK.UsersUploadCancelledToast);
  // Goes before the pending answer for one call, so the second try succeeds at once.
  send.mockResolvedValueOnce({ successCount: 3, errors: [] });
  await create();
  await expect.poll(left).toBe(1);
  // One reload is for the cancelled try, which may have created users, and one for the successful
  // try.
  expect([toast(), reloaded]).toEqual([VeldraTK.UsersCreateSuccessToast, 2]);
});

it('does not say that nobody was created who may have been by a try without an answer', async () => {
  const { send } = await open(async () => failed(3));
  // The first request is lost and the second gets the three refusals. After a lost answer the
  // screen can't know whether the first file was taken, so the second toast has to leave that
  // open.
  send.mockRejectedValueOnce(new KnRequestError('Lost'));
  vi.spyOn(console, 'warn').mockReturnValue();
  await create();
  await expect.poll(toast).toBe(SharedTermsTK.ErrorGenericMessage);
  await create();
  await expect.poll(toast).toBe(VeldraTK.UsersMayExistToast);
  expect(TestBed.inject(ToastService).toasts().at(-1)!.stays).toBe(true);
  await expect.element(page.getByRole('row', { name: '2 Wrong 0' })).toBeVisible();
});

it('stays where a file names nobody, and asks anew for one that was changed since it was chosen', async () => {
  const { send, left } = await open(async () => ({ successCount: 0, errors: [] }));
  await create();
  await expect.poll(toast).toBe(UserProvisioningTK.UserInviteValidatorMinOneUser);
  expect([send.mock.lastCall![1], left()]).toMatchObject([{ isActive: true }, 0]);
  // Makes the second reading of the file fail, as a browser does with one that was changed on
  // disk. The screen then drops the file, which is why the request to choose one shows again
  // beside the reason.
  vi.spyOn(Blob.prototype, 'arrayBuffer').mockRejectedValueOnce(new DOMException('', 'NotReadableError'));
  vi.spyOn(console, 'warn').mockReturnValue();
  await create();
  await expect.element(page.getByText(VeldraTK.UsersFileChangedMessage)).toBeVisible();
  await expect.element(page.getByText(VeldraTK.UsersAddMultipleBasicCSVMessage)).toBeVisible();
  // The one call is that of the first try; the unreadable file must not reach the request.
  expect(send).toHaveBeenCalledOnce();
});

it('sends all that a file holds by now where the browser reads one that was corrected', async () => {
  const { send } = await open(async () => ({ successCount: 1, errors: [] }));
  // These are 12 bytes, while the chosen file has the 8 of "Username". A request with 8 would have
  // cut off the correction.
  const corrected = new TextEncoder().encode('Username\nann').buffer;
  vi.spyOn(Blob.prototype, 'arrayBuffer').mockResolvedValueOnce(corrected);
  await create();
  await expect.poll(() => send.mock.lastCall?.[0].size).toBe(corrected.byteLength);
});

it('lists mistakes by their lines where nobody can correct them, and reloads the table all the same', async () => {
  await open(async () => failed(51, { username: 'ann' }));
  await create();
  await expect.element(page.getByRole('row', { name: '52 Wrong 50' })).toBeVisible();
  expect([page.getByTitle(SharedTermsTK.ActionEdit).elements().length, reloaded]).toEqual([0, 1]);
});

it('lists mistakes in the order of the file, whatever that of the answer', async () => {
  const result = failed(51);
  // The answer now begins with index 50, yet the first row below the heading has to be that of
  // index 0.
  await open(async () => ({ ...result, errors: result.errors.toReversed() }));
  await create();
  await expect.element(page.getByRole('row', { name: '2 Wrong 0' })).toBeVisible();
  const [heading, first] = page.getByRole('row').elements();
  expect([heading.textContent, first.textContent]).toEqual([
    expect.stringContaining(VeldraTK.UsersUploadResultLineNumberLabel),
    expect.stringMatching(/^\s*2\s*Wrong 0/),
  ]);
});

it('lets each wrong entry be removed or sent again with its own error', async () => {
  const result = failed(3, { username: 'ann', roles: ['Inspector'] });
  // The first entry loses its record and moves to the numbered list; the two others stay
  // correctable.
  delete result.errors[0].user;
  await open(async () => result);
  await create();
  await expect.element(page.getByRole('row', { name: '2 Wrong 0' })).toBeVisible();
  await page.getByTitle(SharedTermsTK.ActionRemove).first().click();
  const rows = page
    .getByRole('row')
    .elements()
    .map(({ textContent }) => textContent);
  // Two correctable entries less the removed one. "Wrong 0" is left out of the pattern because it
  // stands in the other list.
  expect(rows.filter((text) => /Wrong [12]/.test(text!))).toHaveLength(1);
  const send = vi.spyOn(UsersClient.prototype, 'bulkAdd').mockRejectedValueOnce(new Error('No'));
  const warn = vi.spyOn(console, 'warn').mockReturnValue();
  await create();
  await expect.poll(toast).toBe(SharedTermsTK.ErrorGenericMessage);
  expect(send.mock.lastCall![0]).toEqual([{ username: 'ann', roles: ['Inspector'], isActive: true }]);
  // What is logged about a failure must not contain the data of the people in the request.
  expect(JSON.stringify(warn.mock.calls)).not.toContain('ann');

  // Somebody else has to see to it then.
  vi.spyOn(TestBed.inject(UserControlService), 'isFieldEditable').mockReturnValue(false);
  send.mockRejectedValueOnce(new Error('No'));
  await create();
  // The entry is still there after the failure and goes out again, this time without isActive,
  // which is added just where the user may edit that field.
  await expect.poll(() => send.mock.lastCall![0]).toEqual([{ username: 'ann', roles: ['Inspector'] }]);
});
