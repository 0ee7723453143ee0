import { UserContext } from '@sdk';
import { RuntimeField } from '@library/data/runtime-definition';
import { ContextProvider } from '@library/foundation/expressions/context-provider';
import { areRolesMatching } from '@library/foundation/forms/roles';

export function signedInUser(contextProvider: ContextProvider): UserContext | undefined {
  return contextProvider.get()['user'] as UserContext | undefined;
}

/** Without a user there is nobody to keep a field from. */
export function isVisible({ visibleTo }: RuntimeField, contextProvider: ContextProvider): boolean {
  if (!visibleTo.length) return true;
  const user = signedInUser(contextProvider);
  return !user || areRolesMatching(user.roles, visibleTo);
}

/** Nobody signed in holds no roles. */
export function userRoles(contextProvider: ContextProvider): string[] {
  return signedInUser(contextProvider)?.roles ?? [];
}
