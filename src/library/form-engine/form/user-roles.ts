import { UserContext } from '@sdk';
import { ContextProvider } from '@library/foundation/expressions/context-provider';

export function signedInUser(contextProvider: ContextProvider): UserContext | undefined {
  return contextProvider.get()['user'] as UserContext | undefined;
}

/** Nobody signed in holds no roles. */
export function userRoles(contextProvider: ContextProvider): string[] {
  return signedInUser(contextProvider)?.roles ?? [];
}
