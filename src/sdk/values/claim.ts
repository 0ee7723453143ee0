import {
  hasLengthExact,
  isArrayOfType,
  isDictionary,
  isDictionaryOfType,
  isString,
  isStringNotEmpty,
} from '../guards';

export interface Claim {
  type: string;
  value: string;
}

/** The claims of a user by type; a type that occurs several times holds the list of its values. */
export type ClaimsRecord = Record<string, string | string[]>;

export function isClaim(value: unknown): value is Claim {
  return (
    isDictionary(value) &&
    hasLengthExact(Object.keys(value), 2) &&
    isStringNotEmpty(value['type']) &&
    isString(value['value'])
  );
}

export function isClaimsRecord(value: unknown): value is ClaimsRecord {
  return isDictionaryOfType(
    value,
    (entry): entry is string | string[] => isString(entry) || isArrayOfType(entry, isString),
  );
}

export function mapClaimsToClaimsRecord(claims: readonly Claim[]): ClaimsRecord;
export function mapClaimsToClaimsRecord(
  claims: readonly Claim[] | null | undefined,
): ClaimsRecord | undefined;
export function mapClaimsToClaimsRecord(
  claims: readonly Claim[] | null | undefined,
): ClaimsRecord | undefined {
  if (!claims) return undefined;
  // A map, since a claim type may be the name of something that every object inherits.
  const record = new Map<string, string | string[]>();
  for (const { type, value } of claims) {
    const known = record.get(type);
    record.set(type, known === undefined ? value : [known, value].flat());
  }
  return Object.fromEntries(record);
}
