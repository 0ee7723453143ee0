/*
 * Derives from a user what conditions and expressions read: claims as a record, a status and a
 * full name. The other fields are carried over, and no user gives undefined.
 */
import { UserStatus } from '../api/account-enums';
import { isStringTrimmedNotEmpty } from '../guards';
import { UserInfo } from '../models/user-info';
import { ClaimsRecord, mapClaimsToClaimsRecord } from '../values/claim';
import { getUserStatus } from './user-status';

/** A user as permission conditions and expressions see them. */
export type UserContext = Omit<UserInfo, 'claims'> & {
  claims: ClaimsRecord;
  status: UserStatus;
  fullName: string | null;
};

export function getUserFullName(user: Pick<UserInfo, 'firstName' | 'lastName'>): string | null {
  // Blank parts drop out before joining, so "Ada" and "" give "Ada" without a trailing space; two
  // blanks give null.
  return [user.firstName, user.lastName].filter(isStringTrimmedNotEmpty).join(' ') || null;
}

export function mapUserToUserContext(user: UserInfo): UserContext;
export function mapUserToUserContext(user: UserInfo | null | undefined): UserContext | undefined;
export function mapUserToUserContext(user: UserInfo | null | undefined): UserContext | undefined {
  if (!user) return undefined;
  // The spread comes first, so that the claims record replaces the user's own list.
  return {
    ...user,
    claims: mapClaimsToClaimsRecord(user.claims ?? []),
    status: getUserStatus(user),
    fullName: getUserFullName(user),
  };
}
