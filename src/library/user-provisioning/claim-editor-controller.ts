import { Service, inject } from '@angular/core';
import { AbstractControl } from '@angular/forms';
import { KnControlGroup } from '@library/controls/kn-control-group';
import {
  Claim,
  ClaimConfig,
  DataType,
  FieldType,
  coerceDataToTarget,
  fieldTypeToDataType,
  isDictionary,
  isNotNull,
  mapClaimsToClaimsRecord,
} from '@sdk';
import { ListChange, isAmong, isChanged, nullIfEmpty } from './record-changes';
import { ControlRules, createRuledControl } from './ruled-control';
import { UserControlService } from './user-control-service';
import { UserFormContext } from './user-form-context';
import { FormUser, UserFormProvider } from './user-form-provider';
import { ClaimsFieldPrefix, UserInfoControlKey } from './user-keys';
import { UserLockConfig } from './user-locks';
import { UserProvisioningCache } from './user-provisioning-cache';
import { UserValidatorsService } from './user-validators-service';

/** The values of a user's claims by type, in the shape that the input of each kind takes. */
export type ClaimValues = Record<string, unknown>;

/** Turns a user's claims into a group with a control for each type, and back. */
@Service()
export class ClaimEditorController {
  private readonly access = inject(UserControlService);
  private readonly permissions = inject(UserFormProvider);
  private readonly cache = inject(UserProvisioningCache);
  private readonly validators = inject(UserValidatorsService);

  /** Nothing when the claims may not be seen. */
  buildRoot(
    context: UserFormContext,
    claims?: Claim[],
    user?: FormUser,
    locks?: UserLockConfig,
  ): KnControlGroup | undefined {
    if (!this.access.isFieldReadable(context, UserInfoControlKey.Claims, user)) return undefined;
    const controls = Object.entries(this.toClaimsRecord(claims)).map(([type, value]) => {
      const field = `${ClaimsFieldPrefix}${type}`;
      // What may not be seen is not empty: it can't be asked for, nor get a second value.
      const disabled =
        !this.access.isFieldReadable(context, field, user) ||
        !this.access.isFieldEditable(context, field, user, locks);
      return [type, createRuledControl<unknown>(this.getRules(type), { value, disabled })];
    });
    const group = new KnControlGroup(Object.fromEntries(controls));
    if (!this.access.isFieldEditable(context, UserInfoControlKey.Claims, user, locks)) group.disable();
    return group;
  }

  toDataModel(group?: KnControlGroup): Claim[] | undefined {
    return group && this.toClaimsArray(group.value);
  }

  toClaimsArray(value?: ClaimValues | Claim[] | null): Claim[] {
    if (Array.isArray(value)) return value;
    return Object.entries(value ?? {}).flatMap(([type, held]) => {
      const values = Array.isArray(held) ? held.map(idOf) : [held];
      return values.filter(isNotNull).map((value) => ({ type, value: value as string }));
    });
  }

  /**
   * What was changed in the group that was built from these claims. An input may show only a part of the values that
   * its type has, and a type may have no input: they all stay until the input is changed.
   */
  readChange(claims: Claim[] = [], group: AbstractControl | null): ListChange<Claim> | undefined {
    if (!(group instanceof KnControlGroup) || group.disabled) return undefined;
    const before = this.toClaimsRecord(claims);
    const changed = Object.entries(group.controls).filter(([type, control]) =>
      isChanged(control, before[type]),
    );
    if (!changed.length) return undefined;
    const values = Object.fromEntries(changed.map(([type, { value }]) => [type, nullIfEmpty(value)]));
    const after = this.toClaimsArray(values);
    const [isFormer, isLeft] = [isAmong(claims), isAmong(after)];
    // Of a list each entry counts by itself; a single value makes room for the new one, whatever it is by now.
    const isList = ({ type }: Claim) => Array.isArray(values[type] ?? before[type]);
    const isTaken = (claim: Claim) => !isList(claim) || (isFormer(claim) && !isLeft(claim));
    return new ListChange(
      after.filter((claim) => !isList(claim) || !isFormer(claim)),
      (claim) => Object.hasOwn(values, claim.type) && isTaken(claim),
    );
  }

  /** Where the kinds of claims are known, it has exactly those. */
  toClaimsRecord(claims?: Claim[]): ClaimValues {
    const values: ClaimValues = mapClaimsToClaimsRecord(claims ?? []);
    if (!this.permissions.canListClaims()) return values;
    const typed = this.cache.userClaims.map(({ type, valueType }) => {
      const value = Object.hasOwn(values, type) ? values[type] : null;
      return [type, coerceDataToTarget(value, { type: fieldTypeToDataType(valueType) ?? DataType.String })];
    });
    return Object.fromEntries(typed);
  }

  private getRules(type: string): ControlRules {
    const { isRequired, valueType }: Partial<ClaimConfig> =
      this.cache.userClaims.find((config) => config.type === type) ?? {};
    return {
      required: isRequired ? this.validators.fieldIsRequired : null,
      others: valueType === FieldType.Email ? [this.validators.emailIsValid] : [],
    };
  }
}

/** Options may stand as a whole in the lists of their input. */
const idOf = (entry: unknown): unknown => (isDictionary(entry) ? (entry['id'] ?? entry) : entry);
