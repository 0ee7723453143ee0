import { StorageWrapper } from '@library/foundation/device/storage-wrapper';
import { TokenStorage, decrypt, encrypt } from '@sdk';
import { Environment } from '../environment';

/**
 * Keeps a user signed in over restarts. Every read goes to the store itself, since the tabs of a browser
 * share it.
 */
export class LocalTokenStorage implements TokenStorage {
  /** Deriving it is slow, and it never changes. */
  private cipherKey?: CryptoKey;
  private writes = 0;

  constructor(
    private readonly storage: StorageWrapper,
    private readonly environment: Environment,
  ) {}

  get token(): string | null {
    return this.storage.getItem('KnToken');
  }
  set token(token: string | null) {
    this.write('KnToken', token);
  }

  get limitedToken(): string | null {
    return this.storage.getItem('KnLimitedToken');
  }
  set limitedToken(token: string | null) {
    this.write('KnLimitedToken', token);
  }

  get expiresAt(): string | null {
    return this.storage.getItem('KnExpiresAt');
  }
  set expiresAt(expiresAt: string | null) {
    this.write('KnExpiresAt', expiresAt);
  }

  async getRefreshToken(): Promise<string | null> {
    const byteString = this.storage.getItem('KnRefreshToken');
    return byteString ? decrypt({ key: this.secret, cryptoKey: this.cipherKey, byteString }) : null;
  }

  /** Enciphering takes a moment: a later write, a sign-out above all, must win. */
  async setRefreshToken(token: string | null): Promise<void> {
    const write = ++this.writes;
    if (!token) return this.write('KnRefreshToken', null);
    const { byteString, cryptoKey } = await encrypt(this.secret, token);
    this.cipherKey = cryptoKey;
    if (write === this.writes) this.write('KnRefreshToken', byteString);
  }

  private get secret(): string {
    return this.environment.korvane.appSecret;
  }

  private write(key: string, text: string | null): void {
    if (text) this.storage.setItem(key, text);
    else this.storage.removeItem(key);
  }
}
