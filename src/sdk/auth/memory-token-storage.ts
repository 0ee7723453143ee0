import { TokenStorage } from './token-storage';

/** Holds the tokens of a client that nobody else shares. */
export class MemoryTokenStorage extends TokenStorage {
  token: string | null = null;
  limitedToken: string | null = null;
  expiresAt: string | null = null;
  private refreshToken: string | null = null;

  async getRefreshToken(): Promise<string | null> {
    return this.refreshToken;
  }

  async setRefreshToken(value: string | null): Promise<void> {
    this.refreshToken = value;
  }
}
