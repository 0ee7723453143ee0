/*
 * Runs offlineGuard against a fake OfflineManager and checks whether it lets the user in, waits,
 * reloads or signs out. Each test first chooses the stream that updateContent returns, then calls
 * enter, which builds the injector anew and starts the guard. The mocks live for the whole run of
 * the file, so return values and call counts last from one test to the next unless they are reset.
 */
import { TestBed } from '@angular/core/testing';
import { InstalledContent } from '@app/content/offline/installed-content';
import { OfflineManager } from '@app/content/offline/offline-manager';
import { UpdateProgress, createUpdateProgress, unneeded } from '@app/content/offline/update-progress';
import { StoredContext } from '@app/core/context/stored-context';
import { Authentication } from '@app/core/session/auth-service';
import { forgetVisits, startCore } from '@app/core/testing/start-core';
import { WindowWrapper } from '@library/foundation/device/window-wrapper';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { ModalContainer } from '@library/kit/modal/modal-container/modal-container';
import { ModalService } from '@library/kit/modal/modal.service';
import { ErrorType, KnRequestError } from '@sdk';
import { NEVER, Observable, from, of, switchMap, throwError } from 'rxjs';
import { page } from 'vitest/browser';
import { ContentUpdates } from '../updates/content-updates';
import { offlineGuard } from './offline-guard';

const changeOver = vi.fn();
const reload = vi.fn();
const updateContent = vi.fn<() => Observable<UpdateProgress>>();
const openContentDB = vi.fn();

/** Answers with what the guard does for a user who has, or does not have, content on the device. */
function enter(isUsable: boolean, offline = true): Promise<unknown> {
  forgetVisits();
  const [cleanUp, fetchLeftOut] = [async () => undefined, async () => undefined];
  const installed = { changeOver } as unknown as InstalledContent;
  const manager = { installed, cleanUp, fetchLeftOut, openContentDB, updateContent };
  const window = { location: { reload }, localStorage, sessionStorage, navigator };
  startCore({
    providers: [
      { provide: OfflineManager, useValue: manager },
      { provide: WindowWrapper, useValue: window },
    ],
  });
  TestBed.inject(StoredContext).project = { id: 'ferry', name: 'Ferry', offline };
  // An open database stands for content that can be read, undefined for a device that has none.
  openContentDB.mockReset().mockResolvedValue(isUsable ? { name: '3' } : undefined);
  TestBed.createComponent(ModalContainer);
  // The guard calls inject, so it needs an injection context. It takes no arguments, which is why
  // empty objects will do.
  return TestBed.runInInjectionContext(() => offlineGuard({} as never, {} as never)) as Promise<unknown>;
}

/**
 * The factory makes a new error for each subscription, so the stream can serve several tests and
 * repeated tries.
 */
const failure = throwError(() => new KnRequestError('No network', ErrorType.Connection));
const installation = of(createUpdateProgress('4', [0, 5]));

beforeEach(() => void vi.spyOn(console, 'warn').mockReturnValue());

it('has nothing to do with projects that are read from the platform', async () => {
  expect(await enter(false, false)).toBe(true);
  expect(openContentDB).not.toHaveBeenCalled();
});

it.each([
  ['the platform has news', installation],
  ['the update fails', failure],
  ['the network swallows everything', NEVER],
])('keeps nobody out who has content while %s', async (_, progress) => {
  // With NEVER the update does not end, so an answer here proves that the guard does not wait for
  // it when there is content.
  updateContent.mockReturnValue(progress);
  expect(await enter(true)).toBe(true);
});

const does = (event: string) => () => document.dispatchEvent(new Event(event));
const tell = () => TestBed.inject(ModalService).openAlert({ title: 'Storm', message: 'Leave the quay' });

it.each([
  ['starts anew with a new version', installation, undefined, 1],
  [
    'leaves a new version to the next start once somebody has begun to work',
    installation,
    does('pointerdown'),
    0,
  ],
  ['leaves a new version to the next start once somebody has dictated', installation, does('input'), 0],
  ['leaves a new version to the next start while a message stands there', installation, tell, 0],
  ['goes on where nothing is new', of(unneeded), undefined, 0],
])('%s', async (_, progress, act, starts) => {
  // Calls counted in an earlier row would otherwise add to this one.
  reload.mockReset();
  // Holds the update back until the guard has answered and the user has acted. Were it published
  // sooner, the reload could come before the pointerdown or the message that is meant to prevent
  // it.
  const { promise: published, resolve: publish } = Promise.withResolvers<void>();
  updateContent.mockReturnValue(from(published).pipe(switchMap(() => progress)));
  expect(await enter(true)).toBe(true);
  void act?.();
  publish();
  // A timer runs after the pending promise callbacks, so the update has passed through the stream
  // before the reloads are counted.
  await new Promise((resolve) => setTimeout(resolve));
  expect(reload).toHaveBeenCalledTimes(starts);
});

// Neither outcome can be mended by trying again, so the user gets in without content, unlike after
// a connection error.
it.each([
  ['may not', of(unneeded)],
  ['cannot', throwError(() => new DOMException('The disk is full', 'QuotaExceededError'))],
])('lets in who %s keep content on the device', async (_, progress) => {
  updateContent.mockReturnValue(progress);
  expect(await enter(false)).toBe(true);
});

it('says that the device has no room for a version that its user wants', async () => {
  updateContent.mockReturnValue(throwError(() => new DOMException('The disk is full', 'QuotaExceededError')));
  await enter(true);
  void TestBed.inject(ContentUpdates).install();
  await expect.element(page.getByRole('alert')).toHaveTextContent(CommonTK.DeviceFullMessage);
});

it('holds up who has nothing to read, until another try succeeds', async () => {
  let attempts = 0;
  // The count rises on subscription and not on the call, as the mock hands out the same Observable
  // each time: subscriptions 1 and 2 fail, the third installs.
  updateContent.mockReturnValue(
    new Observable((subscriber) => (++attempts < 3 ? failure : installation).subscribe(subscriber)),
  );
  // Not awaited yet, since the answer stays open until a button is clicked.
  const answer = enter(false);
  await page.getByRole('button', { name: 'action_retry' }).click();
  expect(await answer).toBe(true);
});

it('signs out only who gives up, and lets nobody in then', async () => {
  updateContent.mockReturnValue(failure);
  const answer = enter(false);
  // The spy can be set only after enter has rebuilt the injector, and must be there before the
  // click that signs out.
  const logout = vi.spyOn(TestBed.inject(Authentication), 'logout').mockResolvedValue(true);
  await page.getByRole('button', { name: 'action_close' }).click();
  expect(await answer).toBe(false);
  expect(logout).toHaveBeenCalledOnce();
});
