import { Client, ErrorType, OAuthWithPassword, ensureKnError, isDictionary, judgeFailure } from '@sdk';

/** Why the platform does not take a new password, in its own words. */
export function getRefusalCode(failure: unknown): unknown {
  const { data, type } = ensureKnError(failure);
  return type === ErrorType.Validation && isDictionary(data) ? data['code'] : undefined;
}

/**
 * A link serves once, and an old password until there is a new one: refused, they may have done their work in an
 * earlier try whose answer was lost. Fails unless the new password is good already.
 */
export async function outliveLostAnswer(
  failure: unknown,
  client: Client,
  credentials: OAuthWithPassword,
): Promise<void> {
  const isSpent = ensureKnError(failure).type === ErrorType.Unauthorized;
  if (!isSpent && getRefusalCode(failure) !== 'InvalidPassword') throw failure;
  await client.checkPassword(credentials).catch((refusal) => {
    throw judgeFailure(refusal) === 'refused' ? failure : refusal;
  });
}
