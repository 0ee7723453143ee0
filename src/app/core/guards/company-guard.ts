import { inject } from '@angular/core';
import { CanActivateFn } from '@angular/router';
import { CompaniesClient, PermissionAction } from '@sdk';
import { StoredContext } from '../context/stored-context';
import { Epoch } from '../epoch';
import { waitAtMost } from '../wait-at-most';
import { getCompanyPath } from '../permissions/resource-paths';
import { Authentication } from '../session/auth-service';

/** Loads the user's company, which expressions read; a user without one works as well. */
export const companyGuard: CanActivateFn = async () => {
  const auth = inject(Authentication);
  const context = inject(StoredContext);
  const companies = inject(CompaniesClient);
  const isCurrent = inject(Epoch).begin();

  async function load(id: string): Promise<void> {
    try {
      const company = await companies.get(id);
      if (isCurrent()) context.company = company;
    } catch (error) {
      console.warn('companyGuard - failed to load user company', error);
    }
  }

  const id = auth.userInfo?.company?.id;
  const mayRead =
    id && auth.getGrantedInfoWithoutCondition(getCompanyPath(id), PermissionAction.Read).granted;
  if (mayRead) await waitAtMost(500, load(id));
  return true;
};
