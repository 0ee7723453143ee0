import { inject } from '@angular/core';
import { CanActivateFn } from '@angular/router';
import { PlatformConfig } from '@app/core/config/platform-config';
import { StoredContext } from '@app/core/context/stored-context';
import { Authentication } from '@app/core/session/auth-service';
import { ProjectService } from '@app/core/session/project-service';

/** Asks for the project's navigation while the guards that follow find out whether the user may have it. */
export const structureAheadGuard: CanActivateFn = () => {
  const isWanted = inject(Authentication).isAuthenticated && !!inject(StoredContext).project;
  // The device answers at once, but may have another version by then.
  if (isWanted && !inject(PlatformConfig).offline) inject(ProjectService).structure.askAhead();
  return true;
};
