import { inject } from '@angular/core';
import { CanActivateFn } from '@angular/router';
import { UserCompany } from '../session/user-company';
import { waitAtMost } from '../wait-at-most';

export const companyGuard: CanActivateFn = async () => {
  await waitAtMost(500, inject(UserCompany).load());
  return true;
};
