import { inject } from '@angular/core';
import { CanActivateFn, Router } from '@angular/router';
import { Config } from '../config/app-config';
import { ErrorService } from '../errors/error-service';
import { signInSegment } from '../route-segments';
import { Authentication } from '../session/auth-service';
import { ProjectService } from '../session/project-service';
import { SavedUsersService } from '../session/saved-users-service';
import { TenantSettingsService } from '../session/tenant-settings-service';
import { UserCompany } from '../session/user-company';
import { UserAccessManager } from '../session/user-access-manager';

/** Fetches the projects, and opens the only one without a question. */
export const projectsGuard: CanActivateFn = async () => {
  const auth = inject(Authentication);
  const access = inject(UserAccessManager);
  const errors = inject(ErrorService);
  const platform = inject(Config).korvane;
  const projects = inject(ProjectService);
  const company = inject(UserCompany);
  const savedUsers = inject(SavedUsersService);
  const settings = inject(TenantSettingsService);
  const signIn = inject(Router).createUrlTree(['/', signInSegment]);

  if (!auth.isAuthenticated) return signIn;
  try {
    // The tenant's own guard has answered for a failure here.
    if (!platform.tenantSettings) await settings.sync().catch(() => undefined);
    await auth.fetchProjects();
    const [only, ...others] = auth.allowedProjects;
    if (!only || others.length) return true;
    company.askAhead();
    if (!(await projects.open(only.id))) return false;
    savedUsers.updateProject(auth.userInfo, only.id);
    access.grant();
    return false;
  } catch (failure) {
    if (!auth.isAuthenticated) return signIn;
    // The screen opens with the error: whoever is signed in would only be sent back here.
    access.showError(errors.createLoadError('project', failure));
    return true;
  }
};
