import { InjectionToken } from '@angular/core';
import { Company, PermissionAction } from '@sdk';
import { FormPermissionInfo } from './user-form-provider';

/** What the signed-in user may see and do of companies, and which fields must be filled. */
export interface CompanyFormProvider {
  getReadPermissionInfo(company: Company): FormPermissionInfo;
  canReadField(field: string, company: Company): boolean;
  getEditPermissionInfo(company: Company | undefined, action: PermissionAction): FormPermissionInfo;
  canEditField(field: string, company: Company | undefined, action: PermissionAction): boolean;
  isEditFieldRequired(field: string, action: PermissionAction): boolean;
}

export const CompanyFormProvider = new InjectionToken<CompanyFormProvider>('CompanyFormProvider');
