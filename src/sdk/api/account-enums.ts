export enum UserStatus {
  Pending = 'Pending',
  Active = 'Active',
  Inactive = 'Inactive',
}

export enum CompanyStatus {
  Pending = 'Pending',
  Active = 'Active',
  Inactive = 'Inactive',
}

/** Who manages an account: the platform or an outside identity provider. */
export enum AuthenticationSource {
  Internal = 'Internal',
  External = 'External',
}

/** Kinds of identity provider that a tenant can configure. */
export enum AuthProvider {
  Azure = 'Azure',
  Auth0 = 'Auth0',
  Okta = 'Okta',
  KorvaneIdentity = 'KorvaneIdentity',
  SyncOnly = 'SyncOnly',
}
