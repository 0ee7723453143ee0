import { inject } from '@angular/core';
import { OfflineManager, isOfDevice } from '@app/content/offline/offline-manager';
import { UpdateProgress, UpdateState, unneeded } from '@app/content/offline/update-progress';
import { AppHierarchyUnitLoader } from '@app/content/offline/app-hierarchy-unit-loader';
import { Restart } from '@app/core/restart/restart';
import { Authentication } from '@app/core/session/auth-service';
import { ModalService } from '@library/kit/modal/modal.service';
import { Observable, catchError, filter, firstValueFrom, lastValueFrom, map, merge, of, timer } from 'rxjs';
import { ContentUpdateModal } from './content-update/content-update-modal';

/**
 * Opens the content on the device and asks for a newer version. Only who has nothing to read waits until it is
 * installed; for all others that goes on behind the screens.
 */
export async function enterOfflineProject(): Promise<boolean> {
  const manager = inject(OfflineManager);
  const modals = inject(ModalService);
  const auth = inject(Authentication);
  const restart = inject(Restart);
  const units = inject(AppHierarchyUnitLoader);

  manager.installed.changeOver();
  const isUsable = !!(await manager.openContentDB());
  // In this order, or what an older window still shows would go too.
  void manager.cleanUp();
  void units.keepOwn();
  const progress = manager.updateContent().pipe(unlessDeviceFails);
  if (isUsable) {
    void isNewInstalled(progress).then((isNew) => (isNew ? restart.forNews() : manager.fetchLeftOut()));
    return true;
  }
  if (!(await mustWait(progress))) return true;
  return updateContentOrLogout(modals, progress, auth);
}

/** Who reaches the platform reads from there what the device can't keep. */
const unlessDeviceFails = catchError<UpdateProgress, Observable<UpdateProgress>>((error) => {
  if (!isOfDevice(error)) throw error;
  console.warn('enterOfflineProject: the device keeps nothing of the project', error);
  return of(unneeded);
});

/** Settles when nothing more comes. */
function isNewInstalled(progress: Observable<UpdateProgress>): Promise<boolean> {
  const isNew = progress.pipe(
    map(({ state }) => state === UpdateState.Installing),
    catchError((error: unknown) => {
      console.warn('enterOfflineProject: the present version stays in use', error);
      return of(false);
    }),
  );
  return lastValueFrom(isNew, { defaultValue: false });
}

/** Whether there is something to see: how far the content is, in another window too, or why it does not come. */
function mustWait(progress: Observable<UpdateProgress>): Promise<boolean> {
  const isInstalled = progress.pipe(
    filter(({ state }) => state !== UpdateState.Waiting),
    map(({ state }) => state === UpdateState.Installing),
    catchError(() => of(true)),
  );
  const isLong = timer(1000).pipe(map(() => true));
  return firstValueFrom(merge(isInstalled, isLong));
}

/** Signs out only who chooses so after a failure. */
async function updateContentOrLogout(
  modals: ModalService,
  progress: Observable<UpdateProgress>,
  auth: Authentication,
): Promise<boolean> {
  const answer = await modals.openFit(ContentUpdateModal, { progress }, { guard: true });
  if (answer === false) await auth.logout();
  return answer === true;
}
