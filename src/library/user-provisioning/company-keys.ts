/** The members of a company that can be edited; each is also the name of its control. */
export enum CompanyControlKey {
  Name = 'name',
  Status = 'status',
}

/** What permissions can give or deny by name. */
export const PermissionGatedCompanyFields: readonly string[] = Object.values(CompanyControlKey);
