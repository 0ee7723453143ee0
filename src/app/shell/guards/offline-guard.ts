import { Injector, inject, runInInjectionContext } from '@angular/core';
import { CanActivateFn } from '@angular/router';
import { Config } from '@app/core/config/app-config';

/** Lets nobody in to a project that is kept on the device before there is something to read. */
export const offlineGuard: CanActivateFn = async () => {
  const injector = inject(Injector);
  if (!inject(Config).korvane.offline) return true;
  const { enterOfflineProject } = await import('../updates/enter-offline-project');
  return runInInjectionContext(injector, enterOfflineProject);
};
