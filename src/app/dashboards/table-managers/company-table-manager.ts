/*
 * Manages the table of companies, which has no export, and offers a new company only where the
 * table stands by itself, has no detail page and the user's permissions suffice.
 */
import { inject } from '@angular/core';
import { Permissions } from '@app/core/permissions/permissions';
import { PermissionAction } from '@sdk';
import { getCompaniesPath } from '@app/core/permissions/resource-paths';
import { isFieldGranted } from '@app/core/permissions/user-permission-info';
import { TableManager } from './table-manager';

export class CompanyTableManager extends TableManager {
  /** Below another page there is no screen for a new one. */
  private readonly canAdd = !this.table.detail && !this.module && mayAddCompanies();

  override get addActionConfig(): true | undefined {
    return this.canAdd || undefined;
  }

  protected override createDownload() {
    return undefined;
  }
}

/** A company needs both. */
function mayAddCompanies(): boolean {
  const { Add } = PermissionAction;
  // inject() works here because the function is called from a field initialiser, within the
  // injection context.
  const { granted, fieldsPermissions } = inject(Permissions).inspect(Add, getCompaniesPath());
  // The grant on the path alone isn't enough: with `name` granted and `status` not, the result is
  // false.
  return granted && ['name', 'status'].every((field) => isFieldGranted(field, Add, fieldsPermissions));
}
