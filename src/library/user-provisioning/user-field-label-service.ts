/*
 * Maps the names of user fields to translation keys and offers the texts as one read-only
 * dictionary. Its properties are getters that call the injected text function at each read, so the
 * dictionary stores no text, and a caller that keeps a value keeps the language of that moment.
 * They are marked enumerable because defineProperties hides properties otherwise, which would
 * leave them out of Object.keys and spreads.
 */
import { Service } from '@angular/core';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { UserProvisioningTK } from './dictionary';
import { UserInfoControlKey } from './user-keys';

const keys = {
  [UserInfoControlKey.Id]: CommonTK.UserIdLabel,
  [UserInfoControlKey.Username]: CommonTK.UsernameLabel,
  [UserInfoControlKey.FirstName]: CommonTK.FirstNameLabel,
  [UserInfoControlKey.LastName]: CommonTK.LastNameLabel,
  [UserInfoControlKey.Email]: CommonTK.EmailLabel,
  [UserInfoControlKey.Phone]: CommonTK.PhoneLabel,
  [UserInfoControlKey.Password]: CommonTK.PasswordLabel,
  [UserInfoControlKey.OldPassword]: CommonTK.CreatePasswordLabelOldPassword,
  [UserInfoControlKey.IsExternal]: CommonTK.ExternalLabel,
  [UserInfoControlKey.IsActive]: CommonTK.UserActiveLabel,
  [UserInfoControlKey.LastActivationChangedAt]: UserProvisioningTK.UserLastActivationAtLabel,
  [UserInfoControlKey.LastActivationChangedBy]: UserProvisioningTK.UserLastActivationByLabel,
  [UserInfoControlKey.LastActivationReason]: UserProvisioningTK.UserReasonLabel,
  [UserInfoControlKey.Roles]: CommonTK.RolesLabel,
  [UserInfoControlKey.Claims]: CommonTK.ClaimsLabel,
  [UserInfoControlKey.Company]: CommonTK.CompanyLabel,
  [UserInfoControlKey.ChangePasswordOnNextLogin]: CommonTK.CreatePasswordLabelChangePasswordNextLogin,
  [UserInfoControlKey.Units]: CommonTK.HierarchyLabel,
  [UserInfoControlKey.CanChangeUsername]: CommonTK.UserCanChangeUsernameLabel,
  [UserInfoControlKey.IsMfaOptional]: CommonTK.MfaOptionalLabel,
} as const;

/**
 * Covers just the keys listed above; 'manager' and 'hasPassword', for instance, have no label, so
 * asking for them does not compile.
 */
export type LabelledUserField = keyof typeof keys;

/** What the fields of users are called. */
@Service()
export class UserFieldLabelService {
  /**
   * The getters reach it through the this of their arrow functions, so they keep working wherever
   * the dictionary is passed.
   */
  private readonly text = injectText();

  /** Each in the language of the moment, whenever somebody has asked for them. */
  readonly labelDictionary = Object.defineProperties(
    {},
    Object.fromEntries(
      Object.entries(keys).map(([field, key]) => [field, { enumerable: true, get: () => this.text(key) }]),
    ),
  ) as Readonly<Record<LabelledUserField, string>>;
}
