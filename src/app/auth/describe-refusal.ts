import { ErrorService } from '@app/core/errors/error-service';
import { KnError, isDictionary, isStringNotEmpty } from '@sdk';

/** What to tell about a username and a password that the platform refuses; nothing for another failure. */
export function describeRefusal({ data }: KnError, errors: ErrorService): string | undefined {
  if (!isDictionary(data) || data['error'] !== 'invalid_grant') return undefined;
  const description = data['error_description'];
  return isStringNotEmpty(description) ? description : errors.invalidUsernameOrPasswordErrorMessage;
}
