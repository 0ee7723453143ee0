/*
 * Turns records of users into form controls and reads the values back for saving.
 * createControlTree builds one control for each key through createControl, links the status with
 * its reason and puts into the group whatever was created. A field that may not be read gets no
 * control, and one that may be read but not edited gets a disabled one. Entries managed by an
 * identity provider live in separate locked controls, and getModelValue joins them to the editable
 * ones again. The two subscriptions between controls are started by the caller.
 */
import { Service, inject } from '@angular/core';
import { AbstractControl, ValidatorFn } from '@angular/forms';
import { Subscription } from 'rxjs';
import { KnControl } from '@library/controls/kn-control';
import { KnControlArray } from '@library/controls/kn-control-array';
import { KnControlGroup } from '@library/controls/kn-control-group';
import { ValidatorFunctions } from '@library/foundation/validators/validator-functions';
import { Claim, UserAuthProviderInfo } from '@sdk';
import { ClaimEditorController } from './claim-editor-controller';
import { ControlRules, createRuledControl } from './ruled-control';
import { UserControlService } from './user-control-service';
import { UserFormContext } from './user-form-context';
import { FormUser } from './user-form-provider';
import { LockedControlKey, UserControlKey, UserInfoControlKey, UserInputControlKey } from './user-keys';
import { UserLockConfig } from './user-locks';
import { UserValidatorsService } from './user-validators-service';

export interface UserControlSource {
  context: UserFormContext;
  /** Whose permissions count; nothing for a new user. */
  user?: FormUser;
  /** What the controls hold from the start. */
  data?: Partial<Record<string, unknown>>;
  /**
   * Used twice: it picks the entries for the locked controls, and it helps to decide whether a
   * field can be edited.
   */
  lockedConfig?: UserLockConfig;
  userAuthProvidersInfo?: UserAuthProviderInfo[];
}

interface FieldRules extends ControlRules {
  /** What a new user has. */
  initial?: unknown;
}

const { Roles, SystemRoles, Units, Claims, Username, OldPassword } = UserInfoControlKey;
const { LockedRoles, LockedSystemRoles, LockedUnits, LockedClaims } = LockedControlKey;

/** Where the entries stand that an identity provider has given. */
const lockedPartners: Partial<Record<UserControlKey, LockedControlKey>> = {
  [Roles]: LockedRoles,
  [SystemRoles]: LockedSystemRoles,
  [Units]: LockedUnits,
};

/** The names of those controls that only show something. */
export function getDisabledControlKeys(group: KnControlGroup, except: readonly string[] = []): string[] {
  // Reads the present state, so the answer changes once a control is enabled or disabled.
  const keys = Object.keys(group.controls).filter((key) => group.controls[key].disabled);
  return keys.filter((key) => !except.includes(key));
}

/** Builds the controls of users, as far as the signed-in user may see them, and reads them out again. */
@Service()
export class UserControlFactory {
  private readonly access = inject(UserControlService);
  private readonly validators = inject(UserValidatorsService);
  private readonly claims = inject(ClaimEditorController);

  /**
   * Stands below the injected fields because its entries read the validators while the class is
   * being set up. A required rule here only replaces the usual check; whether a field is required
   * is decided by the access service. The initial arrays are shared by all controls that start
   * with them, so a value must be replaced and not changed in place.
   */
  private readonly rules: Partial<Record<UserControlKey, FieldRules>> = {
    [Username]: {
      others: [this.validators.usernameIsValid],
      async: this.validators.existingUsernameAsyncValidator,
    },
    [UserInfoControlKey.Email]: {
      others: [this.validators.emailIsValid],
      async: this.validators.existingEmailAsyncValidator,
    },
    [UserInfoControlKey.Password]: {
      others: [this.validators.passwordMinLength, this.validators.passwordMaxLength],
    },
    [UserInfoControlKey.ChangePasswordOnNextLogin]: { initial: true },
    [UserInfoControlKey.CanChangeUsername]: { initial: false },
    [UserInfoControlKey.UnitPaths]: { initial: [] },
    [Units]: { initial: [] },
    [Roles]: { initial: [], required: this.validators.rolesAtLeastOne },
  };

  createControlTree({ keys, ...source }: UserControlSource & { keys: UserControlKey[] }): KnControlGroup {
    const controls = new Map(keys.map((key) => [key, this.createControl(key, source)]));
    const isActive = controls.get(UserInfoControlKey.IsActive);
    const reason = controls.get(UserInfoControlKey.LastActivationReason);
    // Linked only if both exist; either may be absent from the keys or hidden from the signed-in
    // user.
    if (isActive && reason) this.bindIsActiveWithLastActivationReason(isActive, reason as KnControl);
    const group = new KnControlGroup({});
    this.addControls(group, Object.fromEntries(controls));
    return group;
  }

  /** Nothing for what the signed-in user may not see. */
  createControl(key: UserControlKey, source: UserControlSource): AbstractControl | undefined {
    const { context, user, data, lockedConfig } = source;
    switch (key) {
      case Claims:
        // Claims form a nested group with controls of its own, so they bypass the rules for single
        // fields.
        return this.claims.buildRoot(context, data?.[key] as Claim[] | undefined, user, lockedConfig);
      case OldPassword:
        return this.createOldPasswordControl({ context, user });
      case LockedRoles:
        return createLockedControl(data?.[key] as string[] | undefined, lockedConfig?.roles);
      case LockedSystemRoles:
        return createLockedControl(data?.[key] as string[] | undefined, lockedConfig?.systemRoles);
      case LockedUnits:
        return createLockedControl(data?.[key] as string[] | undefined, lockedConfig?.units);
      case LockedClaims:
        return createLockedControl(
          data?.[key] as Claim[] | undefined,
          lockedConfig?.claimTypes,
          ({ type }) => type,
        );
      case UserInputControlKey.Users:
        return this.access.isFieldReadable(context, key)
          ? new KnControlArray([], null, this.validators.users)
          : undefined;
      case UserInputControlKey.File:
        return this.access.isFieldReadable(context, key)
          ? new KnControl<File[]>(this.validators.files, null, null, [])
          : undefined;
      default:
        return this.createFieldControl(key, source);
    }
  }

  createOldPasswordControl({
    context,
    user,
  }: Pick<UserControlSource, 'context' | 'user'>): KnControl<string> | undefined {
    // Takes neither data nor a lock configuration, so the field starts empty and enabled.
    if (!this.access.isFieldReadable(context, OldPassword, user)) return undefined;
    return createRuledControl<string>({ required: this.getFieldRequiredValidator(context, OldPassword) });
  }

  getFieldRequiredValidator(context: UserFormContext, key: UserControlKey): ValidatorFn | null {
    if (!this.access.isFieldRequired(context, key)) return null;
    // A required list of roles is judged by its own rule, for instance, and a required phone by
    // the general one.
    return this.rules[key]?.required ?? this.validators.fieldIsRequired;
  }

  addControls(group: KnControlGroup, controls: Record<string, AbstractControl | null | undefined>): void {
    for (const [key, control] of Object.entries(controls)) {
      // Skips fields that were not created, and spares listeners of the group an event for each
      // one added.
      if (control) group.addControl(key, control, { emitEvent: false });
    }
  }

  /** What a control stands for in the record, with what an identity provider has given. */
  getModelValue(group: KnControlGroup, key: UserControlKey): unknown {
    const control = group.get(key);
    // Locked entries are not reported under their own key, since they come back with the list they
    // belong to.
    if (!control || key in lockedKeys || key === UserInputControlKey.Users) return undefined;
    if (key === Claims) {
      const locked = (group.get(LockedClaims)?.value ?? []) as Claim[];
      // Locked claims are appended as they are, without a search for duplicates.
      return [...this.readClaims(control as KnControlGroup), ...locked];
    }
    const { value } = control;
    const partner = lockedPartners[key];
    if (!partner) return value;
    const locked = (group.get(partner)?.value ?? []) as unknown[];
    // Staff and Admin with a locked Admin give Staff and Admin, as the set drops the repetition.
    // An empty list still yields the locked entries, but null yields undefined.
    return value ? [...new Set([...(value as unknown[]), ...locked])] : undefined;
  }

  /** An address that is typed serves as the name, until that is typed too. Ends with the controls. */
  emailControlAutofillUsernameControl(email: AbstractControl, username: AbstractControl): Subscription {
    return email.valueChanges.subscribe((address) => {
      // A value set in code leaves the username pristine, so it follows each further change of the
      // address. The first edit by hand makes it dirty and ends that.
      if (email.enabled && username.enabled && username.pristine) username.setValue(address);
    });
  }

  /** Who is invited without a username has to choose one. Ends with the controls. */
  usernameControlToggleCanChangeUsernameControl(
    username: AbstractControl,
    canChangeUsername: AbstractControl,
  ): Subscription {
    return username.valueChanges.subscribe((name) => {
      const mustChoose = ValidatorFunctions.isEmpty(name);
      // The choice is enabled exactly while there is a name, so equal values mean that the name
      // has just been emptied or begun. Going from "ann" to "anna" compares false with true and
      // returns, which keeps a choice the user has made. Emptying the name compares true with
      // true, sets the choice and locks it.
      if (mustChoose !== canChangeUsername.enabled) return;
      canChangeUsername.setValue(mustChoose);
      if (mustChoose) canChangeUsername.disable();
      else canChangeUsername.enable();
    });
  }

  private createFieldControl(key: UserControlKey, source: UserControlSource): KnControl | undefined {
    const { context, user, data, lockedConfig, userAuthProvidersInfo } = source;
    // Without a control the field is missing from the form altogether, unlike a disabled one,
    // which still shows its value.
    if (!this.access.isFieldReadable(context, key, user)) return undefined;
    const { initial, others = [], async } = this.rules[key] ?? {};
    const required = this.getFieldRequiredValidator(context, key);
    // Who may not change the name has no use for the choice whether others may.
    const deciding = key === UserInfoControlKey.CanChangeUsername ? Username : key;
    const disabled = !this.access.isFieldEditable(
      context,
      deciding,
      user,
      lockedConfig,
      userAuthProvidersInfo,
    );
    // What a stored user lacks is not given by merely looking at the record.
    const value = data?.[key] ?? (user?.id && typeof initial === 'boolean' ? null : initial) ?? null;
    // For a new user the choice to change the password starts as true, but for a stored user
    // without that field it is null. Missing roles become an empty list for both, and a stored
    // false stays false. Passing the state to the constructor creates the control already
    // disabled, without a later switch.
    return createRuledControl<unknown>({ required, others, async }, { value, disabled });
  }

  /** Whoever is made inactive is told why. */
  private bindIsActiveWithLastActivationReason(isActive: AbstractControl, reason: KnControl): void {
    // Compares strictly with true, so a status of null also demands a reason. A disabled status
    // cannot be changed here and demands none.
    const rule: ValidatorFn = (control) =>
      isActive.disabled || isActive.value === true ? null : this.validators.fieldIsRequired(control);
    reason.addValidators(rule);
    // The rule reads another control, so a change of the status has to trigger a new check of the
    // reason.
    reason.addDependencies([isActive]);
    // Adding a validator does not run it; this applies the rule to the value that is already
    // there.
    reason.updateValueAndValidity();
  }

  /** An emptied field leaves no claim behind. */
  private readClaims(group: KnControlGroup): Claim[] {
    // Only the empty string is dropped; claims with any other value stay.
    return (this.claims.toDataModel(group) ?? []).filter(({ value }) => value !== '');
  }
}

/**
 * Built from the enum, so a key added there is left out by getModelValue without a change here.
 */
const lockedKeys = Object.fromEntries(Object.values(LockedControlKey).map((key) => [key, true]));

/** Holds those entries that an identity provider manages; nothing where the record has no such list. */
function createLockedControl<Entry>(
  entries: Entry[] | undefined,
  locked: string[] = [],
  nameOf: (entry: Entry) => string = String,
): KnControl<Entry[]> | undefined {
  if (!entries) return undefined;
  // Of the roles Staff and Admin with Admin locked, only Admin is held. Claims are compared by
  // type, so one locked type holds all claims of that type. Without a lock configuration the
  // control exists with an empty list.
  const value = entries.filter((entry) => locked.includes(nameOf(entry)));
  return new KnControl(null, null, null, { value, disabled: true });
}
