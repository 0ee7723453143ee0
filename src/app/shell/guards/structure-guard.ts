import { inject } from '@angular/core';
import { CanActivateFn } from '@angular/router';
import { ProjectStructure } from '@app/content/navigation/project-structure';
import { Authentication } from '@app/core/session/auth-service';

/** Asks for the project's navigation while the guards that follow find out whether the user may have it. */
export const structureAheadGuard: CanActivateFn = () => {
  inject(ProjectStructure).askAhead();
  return true;
};

/** Brings the project's navigation; whom the platform refuses it is signed out. */
export const structureGuard: CanActivateFn = async () => {
  const auth = inject(Authentication);
  await inject(ProjectStructure).load();
  return auth.isAuthenticated;
};
