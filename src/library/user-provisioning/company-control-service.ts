import { Service, inject } from '@angular/core';
import { Company, PermissionAction } from '@sdk';
import { CompanyFormProvider } from './company-form-provider';
import { PermissionGatedCompanyFields } from './company-keys';

/** Whether the form adds a company or changes one. Set it in the same turn in which the form is built. */
@Service()
export class CompanyFormContext {
  action?: PermissionAction;
}

/** Decides which fields of a company show, can be edited and must be filled. */
@Service()
export class CompanyControlService {
  private readonly permissions = inject(CompanyFormProvider);
  private readonly context = inject(CompanyFormContext);

  isFieldReadable(field: string, company?: Company): boolean {
    if (this.action !== PermissionAction.Update) return true;
    if (!company) return false;
    return !PermissionGatedCompanyFields.includes(field) || this.permissions.canReadField(field, company);
  }

  isFieldEditable(field: string, company?: Company): boolean {
    return (
      !PermissionGatedCompanyFields.includes(field) ||
      this.permissions.canEditField(field, company, this.action)
    );
  }

  isFieldRequired(field: string): boolean {
    return this.permissions.isEditFieldRequired(field, this.action);
  }

  private get action(): PermissionAction {
    const { action } = this.context;
    if (!action) throw new Error('CompanyControlService: CompanyFormContext has no action');
    return action;
  }
}
