/** Where the application keeps the tokens; the tabs of a browser share one. */
export abstract class TokenStorage {
  abstract token: string | null;
  /** The access token of a sign-in that still needs its second factor. */
  abstract limitedToken: string | null;
  /** RFC 3339 text. */
  abstract expiresAt: string | null;
  abstract getRefreshToken(): Promise<string | null>;
  abstract setRefreshToken(value: string | null): Promise<void>;
}
