import { UserStatus } from '../api/account-enums';
import { UserInfo } from '../models/user-info';

type Activation = Pick<UserInfo, 'isActive' | 'lastActivationReason'>;

/** Who was never given a reason was never active: an empty reason counts as one. */
export function getUserStatus(user: Activation): UserStatus;
export function getUserStatus(user: Activation | null | undefined): UserStatus | undefined;
export function getUserStatus(user: Activation | null | undefined): UserStatus | undefined {
  if (!user) return undefined;
  if (user.isActive === true) return UserStatus.Active;
  return (user.lastActivationReason ?? null) === null ? UserStatus.Pending : UserStatus.Inactive;
}

/** Who was invited and has not come yet; nobody of whom the caller may not know whether they are active. */
export function isInvited(user: Partial<Activation> | null | undefined): boolean {
  return user?.isActive === false && getUserStatus(user as Activation) === UserStatus.Pending;
}

/** What a query for users of a status filters on; a reason asks for any, its absence for none. */
export function getUserStatusInfoFlags(
  status: unknown,
): { isActive: boolean; lastActivationReason?: string } | undefined {
  switch (status) {
    case UserStatus.Active:
      return { isActive: true };
    case UserStatus.Pending:
      return { isActive: false };
    case UserStatus.Inactive:
      return { isActive: false, lastActivationReason: '' };
    default:
      return undefined;
  }
}
