/*
 * Tests createExport against a local platform that is reset before each test and started for
 * 'admin'. They cover who is offered the download, what the file holds, when the user is warned
 * about the limit, and what happens when a web page arrives in place of the file.
 */
import { TestBed } from '@angular/core/testing';
import { VeldraTK } from '@app/core/dictionaries/veldra';
import { startUsers } from '@app/core/users/testing/start-users';
import { ToastService } from '@library/kit/toast/toast.service';
import { Client, Table, UsersClient } from '@sdk';
import { causeFault, resetPlatform, webPage } from '@sdk/testing/local-platform';
import { createExport } from './export-table';

/**
 * createExport injects its services, so it has to run in an injection context. The source always
 * asks for all users, whatever limit it is given.
 */
const exportUsers = (table: Partial<Table>, limit?: number) =>
  TestBed.runInInjectionContext(() => {
    const users = new UsersClient(TestBed.inject(Client));
    const source = { getDownloadUrl: () => Promise.resolve(users.getDownloadUrl()) };
    return createExport(table as Table, 'People', () => source, limit);
  });

beforeEach(async () => {
  await resetPlatform();
  await startUsers('admin');
});

it('is offered by the table and to its roles only', () => {
  const tables = [
    { hideExport: true },
    { exportVisibleTo: ['Visitor'] },
    { exportVisibleTo: ['Supervisor'] },
  ];
  expect(tables.map((table) => exportUsers(table)?.name)).toEqual([undefined, undefined, 'People.csv']);
});

it.each([
  [3, [VeldraTK.ExportLimitMessage]],
  [1000, []],
])('holds the records, and says so when it stops at %i', async (limit, messages) => {
  // With 3 the file has at least three rows below its headings, which reaches the limit and raises
  // one toast. With 1000 it stays below, and there is none.
  const url = await exportUsers({}, limit)!.getUrl();
  expect(await (await fetch(url!)).text()).toContain('invitation_7d1c');
  expect(
    TestBed.inject(ToastService)
      .toasts()
      .map(({ message }) => message),
  ).toEqual(messages);
});

it('gives nothing in place of which somebody else has sent a web page', async () => {
  const { getUrl } = exportUsers({})!;
  // The fault may be set after the export was created, since nothing is requested before getUrl()
  // runs.
  await causeFault('/v0/users', { method: 'GET', ...webPage() });
  await expect(getUrl()).rejects.toThrow('Something else has answered');
});
