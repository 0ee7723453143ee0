import { Client, ErrorType, OAuthWithPassword, ensureKnError, isDictionary, judgeFailure } from '@sdk';

/** Why the platform does not take a new password, in its own words. */
export function getRefusalCode(failure: unknown): unknown {
  const { data, type } = ensureKnError(failure);
  return type === ErrorType.Validation && isDictionary(data) ? data['code'] : undefined;
}

/**
 * A link serves once, and an old password until there is a new one: refused, they may have done their work in an
 * earlier try whose answer was lost.
 */
export class LostAnswer {
  /** The new passwords that were sent, and that nobody has answered. */
  private readonly unanswered = new Set<string>();

  /** @param isProven the link or the old password was good before: browsers repeat lost requests by themselves */
  constructor(private readonly isProven: boolean) {}

  /** Fails with the failure of a try unless the new password is good already. */
  async outlive(failure: unknown, client: Client, credentials: OAuthWithPassword): Promise<void> {
    const { password } = credentials;
    const isSpent = ensureKnError(failure).type === ErrorType.Unauthorized;
    if (!isSpent && judgeFailure(failure) !== 'refused') this.unanswered.add(password);
    const isRefused = isSpent || getRefusalCode(failure) === 'InvalidPassword';
    // Whoever has mistyped the old password must not be told that it was changed.
    if (!isRefused || !(this.isProven || this.unanswered.has(password))) throw failure;
    await client.checkPassword(credentials).catch((refusal) => {
      throw judgeFailure(refusal) === 'refused' ? failure : refusal;
    });
  }
}
