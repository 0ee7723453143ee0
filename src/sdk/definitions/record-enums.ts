export enum HierarchyUnitState {
  Active = 'Active',
  Inactive = 'Inactive',
}

/** Who originated a change. */
export enum OriginIdentifiers {
  ApiKey = 'apiKey',
  Korvane = 'korvane',
  User = 'user',
}
