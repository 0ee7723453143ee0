import { TokenStorage } from '@sdk';

/** Nobody is signed in as soon as the call returns, also while its promise is pending. */
export function clearTokens(tokens: TokenStorage): Promise<void> {
  tokens.limitedToken = null;
  tokens.token = null;
  tokens.expiresAt = null;
  return tokens.setRefreshToken(null);
}
