/*
 * Tells the company form what the signed-in user may read, edit and must fill in. Questions about
 * permissions end in `Permissions.inspect`, asked either about one company or about the
 * collection, and the answer is passed on as form information or as a plain yes or no.
 */
import { Service, inject } from '@angular/core';
import { CompanyFormProvider } from '@library/user-provisioning/company-form-provider';
import { FormPermissionInfo } from '@library/user-provisioning/user-form-provider';
import { Company, PermissionAction } from '@sdk';
import { GrantedInfo } from '../permissions/permission-checker';
import { Permissions } from '../permissions/permissions';
import { getCompaniesPath, getCompanyPath } from '../permissions/resource-paths';
import { refused, toEditInfo, toReadInfo } from './permission-info';
import { RequiredCompanyFields } from './required-fields';

const { Read, Update } = PermissionAction;

/** Answers from the permissions of the signed-in user. */
@Service()
export class AppCompanyFormProvider implements CompanyFormProvider {
  private readonly permissions = inject(Permissions);

  getReadPermissionInfo(company: Company): FormPermissionInfo {
    return toReadInfo(this.on(company, Read));
  }

  /**
   * Naming the field narrows the question to it; the method above leaves it out and asks about the
   * company as a whole.
   */
  canReadField(field: string, company: Company): boolean {
    return this.on(company, Read, field).granted;
  }

  getEditPermissionInfo(company: Company | undefined, action: PermissionAction): FormPermissionInfo {
    return toEditInfo(this.edit(company, action));
  }

  canEditField(field: string, company: Company | undefined, action: PermissionAction): boolean {
    return this.edit(company, action, field).granted;
  }

  /**
   * An action without a list of required fields requires none.
   */
  isEditFieldRequired(field: string, action: PermissionAction): boolean {
    return !!RequiredCompanyFields[action]?.includes(field);
  }

  /**
   * Only an update concerns a company that exists already. Other actions, such as creating one,
   * are asked of the collection, and the given company plays no part.
   */
  private edit(company: Company | undefined, action: PermissionAction, field?: string): GrantedInfo {
    if (action === Update) return this.on(company, action, field);
    return this.permissions.inspect(action, getCompaniesPath(), field);
  }

  private on(company: Company | undefined, action: PermissionAction, field?: string): GrantedInfo {
    // An update without a company is refused here, since there is no id to build a path from.
    if (!company) return refused;
    return this.permissions.inspect(action, getCompanyPath(company.id), field, company);
  }
}
