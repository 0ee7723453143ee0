/*
 * Starts loading the company at each run, known or not, and has no answer that turns anybody away.
 */
import { inject } from '@angular/core';
import { CanActivateFn } from '@angular/router';
import { UserCompany } from '../session/user-company';
import { waitUnlessKnown } from '../wait-at-most';

export const companyGuard: CanActivateFn = async () => {
  const company = inject(UserCompany);
  await waitUnlessKnown(company.isKnown, company.load());
  return true;
};
