/*
 * Brings user data into typed or newer form. Claims that are strings are converted by the field
 * type that their descriptor names, into a new record. A user that still carries `isActive`
 * instead of a status is changed in place.
 */
import { coerceDataToTarget } from '../conversions/coerce-data-to-target';
import { fieldTypeToDataType } from '../conversions/field-type-to-data-type';
import { FieldType } from '../definitions/field-enums';
import { isBoolean, isDictionary, isNotNull, isOptionalType, isString } from '../guards';
import { Claim, mapClaimsToClaimsRecord } from '../values/claim';
import { DataType } from '../values/data-type';
import { getUserStatus } from './user-status';

/** Types the claims of a user by the descriptors of "claims." and their type. */
export function mapClaimsToClaimsRecordKORVANE7599(
  claims: readonly Claim[] | null | undefined,
  descriptors: Record<string, { type: FieldType }>,
): Record<string, unknown> | undefined {
  const record = mapClaimsToClaimsRecord(claims);
  if (!record) return undefined;
  return Object.fromEntries(
    Object.entries(record).map(([type, value]) => {
      const key = `claims.${type}`;
      // The claim "age" looks for "claims.age"; without such a descriptor its text stays as it is.
      const descriptor = Object.hasOwn(descriptors, key) ? descriptors[key] : undefined;
      return [type, isString(value) ? typeClaim(value, descriptor?.type) : value];
    }),
  );
}

/**
 * Strings of other types stay text. Declared as `unknown[]` so that `includes` accepts whatever
 * type it is asked about.
 */
const typed: unknown[] = [DataType.Boolean, DataType.Number, DataType.MultiChoice, DataType.StringArray];

function typeClaim(value: string, fieldType: FieldType | undefined): unknown {
  const type = fieldType && fieldTypeToDataType(fieldType);
  // Where the conversion yields null or undefined the original text is kept; false and 0 count as
  // results.
  return type && typed.includes(type) ? (coerceDataToTarget(value, { type }) ?? value) : value;
}

/** Gives a user record of the older form its status, in place. */
export function amendUserAddStatusRemoveIsActiveKORVANE7598(user: unknown): void {
  if (!isDictionary(user) || isNotNull(user['status'])) return;
  const { isActive, lastActivationReason } = user;
  // Without a boolean there is nothing to derive a status from, so the record stays untouched,
  // also on a second run.
  if (!isBoolean(isActive) || !isOptionalType(lastActivationReason, isString)) return;
  user['status'] = getUserStatus({ isActive, lastActivationReason });
  delete user['isActive'];
}
