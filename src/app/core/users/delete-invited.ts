import { UserInfo, UsersClient, isInvited, judgeFailure } from '@sdk';

/** Takes an invitation back, but no account away: the person may have registered since the screen was loaded. */
export async function deleteInvited(users: UsersClient, user: UserInfo): Promise<void> {
  const present = await users.get(user.id).catch((failure: unknown) => {
    // Who may delete need not be allowed to read.
    if (judgeFailure(failure) === 'refused') return user;
    throw failure;
  });
  if (!isInvited(present)) throw new Error('The user has registered meanwhile');
  await users.delete(user.id);
}
