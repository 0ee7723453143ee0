import { UserProvisioningTK } from './dictionary';

/** Why a user was made inactive. */
export enum InactiveReason {
  HasLeft = 'hasLeft',
  NoLongerRequireAccess = 'noLongerRequireAccess',
  /** Stored in this spelling. */
  TemporarilySuspended = 'temporarlySuspended',
  PermanentlySuspended = 'permanentlySuspended',
  /** Never stored: a text of the user's own takes its place. */
  Other = 'other',
}

/** The translation key of each reason, in the order in which they are offered. */
export const inactiveReasonKeys: Readonly<Record<InactiveReason, string>> = {
  [InactiveReason.HasLeft]: UserProvisioningTK.UserInactiveReasonLeft,
  [InactiveReason.NoLongerRequireAccess]: UserProvisioningTK.UserInactiveReasonAccessNotRequired,
  [InactiveReason.TemporarilySuspended]: UserProvisioningTK.UserInactiveReasonSuspended,
  [InactiveReason.PermanentlySuspended]: UserProvisioningTK.UserInactiveReasonSuspendedPermanently,
  [InactiveReason.Other]: UserProvisioningTK.UserInactiveReasonOther,
};
