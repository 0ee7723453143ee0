import { inject } from '@angular/core';
import { CanActivateFn } from '@angular/router';
import { ProjectStructure } from '@app/content/navigation/project-structure';
import { Authentication } from '@app/core/session/auth-service';

/** Brings the project's navigation; whom the platform refuses it is signed out. */
export const structureGuard: CanActivateFn = async () => {
  const auth = inject(Authentication);
  await inject(ProjectStructure).load();
  return auth.isAuthenticated;
};
