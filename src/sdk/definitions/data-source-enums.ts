/**
 * Names the kinds of data source and of their inputs, by texts equal to the member names.
 */
export enum DataSourceType {
  Collection = 'Collection',
  Bucket = 'Bucket',
  Users = 'Users',
  UserClaims = 'UserClaims',
  Company = 'Company',
  External = 'External',
  Named = 'Named',
}

export enum DataSourceInputType {
  Text = 'Text',
  Number = 'Number',
}
