/*
 * Exercises AppUpdateService through checkAppInfo, with the window, the lookup of new builds and
 * the modals replaced. Each call of start stands for a visit: services are created afresh, while
 * the browser's storage carries over what an earlier visit remembered. The tests read the outcome
 * from the shared reload and open mocks and from the modal spies of the visit.
 */
import { TestBed } from '@angular/core/testing';
import { Config } from '@app/core/config/app-config';
import { EditedDataService } from '@app/core/edited-data/edited-data-service';
import { TenantSettingsService } from '@app/core/session/tenant-settings-service';
import { forgetVisits, startCore } from '@app/core/testing/start-core';
import { DeviceService } from '@library/foundation/device/device-service';
import { WindowWrapper } from '@library/foundation/device/window-wrapper';
import { ModalService } from '@library/kit/modal/modal.service';
import { AppUpdateService } from './app-update-service';
import { NewBuild } from './new-build';

/**
 * Shared by all visits of a test, so a count such as one reload in two visits can be checked.
 */
const reload = vi.fn();
const open = vi.fn();
const isAvailable = vi.fn();

interface Circumstances {
  minVersion?: string;
  latestVersion?: string;
  isNative?: boolean;
}

function start({ isNative = false, ...appInfo }: Circumstances) {
  // The storages are the real ones, which lets a later visit find the version an earlier one
  // stored.
  const window = { navigator, localStorage, sessionStorage, open, location: { reload } };
  startCore({
    providers: [
      { provide: WindowWrapper, useValue: window },
      { provide: NewBuild, useValue: { isAvailable } },
    ],
  });
  TestBed.inject(Config).korvane.tenantSettings = {
    name: 'Acme',
    appInfo: { appStoreLink: 'store:', ...appInfo },
  };
  // The sync does nothing, so the tenant settings assigned above stay in force.
  vi.spyOn(TestBed.inject(TenantSettingsService), 'sync').mockResolvedValue();
  vi.spyOn(TestBed.inject(DeviceService), 'isNative').mockReturnValue(isNative);
  const modals = TestBed.inject(ModalService);
  const confirm = vi.spyOn(modals, 'openConfirm').mockResolvedValue(false);
  // Never settles, like a lock that nobody can close. The check must finish all the same.
  const lock = vi.spyOn(modals, 'openFullScreen').mockReturnValue(new Promise(() => undefined));
  const check = () => TestBed.inject(AppUpdateService).checkAppInfo();
  return { confirm, lock, check };
}

beforeEach(() => {
  forgetVisits();
  reload.mockClear();
  isAvailable.mockReset().mockResolvedValue(true);
});

// No versions at all, versions that are not newer, and 2.4, which semver can't parse.
it.each([{}, { minVersion: '2.4.5', latestVersion: '2.4.5' }, { latestVersion: '2.4' }])(
  'leaves the build alone with %j',
  async (appInfo) => {
    const { check, lock } = start(appInfo);
    // The comparison with 2.4 throws, so that check rejects. What counts is that nothing was
    // reloaded or locked.
    await check().catch(() => undefined);
    expect([reload, lock].flatMap(({ mock }) => mock.calls)).toEqual([]);
  },
);

it('brings a newer build once by a reload, and then demands what has to be', async () => {
  // The first visit stores 2.6.0 as offered, and the second finds it and stays quiet.
  for (let visit = 0; visit < 2; visit++) await start({ latestVersion: '2.6.0' }).check();
  expect(reload).toHaveBeenCalledTimes(1);
  // Demands are remembered apart from offers, so 2.5.0 still gets its reload after 2.6.0 was
  // offered.
  await start({ minVersion: '2.5.0' }).check();
  expect(reload).toHaveBeenCalledTimes(2);
  const { check, lock } = start({ minVersion: '2.5.0' });
  await check();
  // The second check finds the lock already in place and must not open another.
  await check();
  expect(reload).toHaveBeenCalledTimes(2);
  expect(lock).toHaveBeenCalledOnce();
});

it('neither reloads nor locks while the new build cannot be had, or something would get lost', async () => {
  isAvailable.mockResolvedValue(false);
  for (let visit = 0; visit < 2; visit++) {
    const { check, lock } = start({ minVersion: '2.5.0' });
    await check();
    expect(lock).not.toHaveBeenCalled();
  }
  isAvailable.mockResolvedValue(true);
  const { check } = start({ minVersion: '2.5.0' });
  const editedData = TestBed.inject(EditedDataService);
  editedData.setEditedStatus({}, true);
  await check();
  expect(reload).not.toHaveBeenCalled();
  // A refused interruption leaves nothing stored and nothing locked, so the same service can try
  // again.
  editedData.clearEdited();
  await check();
  expect(reload).toHaveBeenCalledOnce();
});

it('asks users of the native application once for each version', async () => {
  const { check, confirm } = start({ latestVersion: '2.6.0', isNative: true });
  confirm.mockResolvedValue(true);
  await check();
  await check();
  expect(confirm).toHaveBeenCalledOnce();
  expect(open).toHaveBeenCalledExactlyOnceWith('store:', '_system');
  // 2.7.0 is above the remembered 2.6.0, so the question comes again.
  const newer = start({ latestVersion: '2.7.0', isNative: true });
  await newer.check();
  expect(newer.confirm).toHaveBeenCalledOnce();
});
