/*
 * Joins a fixed list of gated fields with the answers of the permission provider. A field outside
 * the list can be read and edited without asking. For the others the action is Update when a
 * company is given and Add when there is none.
 */
import { Service, inject } from '@angular/core';
import { Company, PermissionAction } from '@sdk';
import { CompanyFormProvider } from './company-form-provider';
import { PermissionGatedCompanyFields } from './company-keys';

const actionOn = (company?: Company) => (company ? PermissionAction.Update : PermissionAction.Add);

/** Decides which fields of a company show, can be edited and must be filled. A new one is none yet. */
@Service()
export class CompanyControlService {
  private readonly permissions = inject(CompanyFormProvider);

  isFieldReadable(field: string, company?: Company): boolean {
    return (
      !company ||
      !PermissionGatedCompanyFields.includes(field) ||
      this.permissions.canReadField(field, company)
    );
  }

  isFieldEditable(field: string, company?: Company): boolean {
    return (
      !PermissionGatedCompanyFields.includes(field) ||
      this.permissions.canEditField(field, company, actionOn(company))
    );
  }

  /**
   * Unlike the two checks above, this one asks the provider about every field, gated or not.
   */
  isFieldRequired(field: string, company?: Company): boolean {
    return this.permissions.isEditFieldRequired(field, actionOn(company));
  }
}
