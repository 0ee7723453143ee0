/** Paths of the properties of a company. */
export enum CompanyInfoField {
  Id = 'id',
  Name = 'name',
  Status = 'status',
  Claims = 'claims',
}
