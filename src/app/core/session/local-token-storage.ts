import { StorageWrapper } from '@library/foundation/device/storage-wrapper';
import { TokenStorage, decrypt, encrypt } from '@sdk';
import { Environment } from '../environment';
import { DurableToken } from './durable-token';

const tokenKeys = ['KnToken', 'KnLimitedToken', 'KnExpiresAt', 'KnRefreshToken'] as const;
type TokenKey = (typeof tokenKeys)[number];

/** The tenant stands beside the tokens: a tab of another one has none. */
export const tenantKey = 'VeldraTenant';

/** The tabs of a browser share one store: by now it may hold the session of another one. */
export interface SharedSession {
  readonly isOurs: boolean;
  /** Somebody signs in here, whatever another tab has begun meanwhile. */
  takeOver(): void;
}

/**
 * Keeps a user signed in over restarts. Every read goes to the store itself, since the tabs of a browser
 * share it.
 */
export class LocalTokenStorage implements TokenStorage {
  private readonly durable = new DurableToken();
  /** Deriving it is slow, and it never changes. */
  private cipherKey?: CryptoKey;
  private writes = 0;

  constructor(
    private readonly storage: StorageWrapper,
    private readonly environment: Environment,
    /** None before the application starts: whoever is signed in will be its user. */
    private readonly session?: SharedSession,
  ) {}

  get token(): string | null {
    return this.read('KnToken');
  }
  set token(token: string | null) {
    this.write('KnToken', token);
  }

  get limitedToken(): string | null {
    return this.read('KnLimitedToken');
  }
  set limitedToken(token: string | null) {
    this.write('KnLimitedToken', token);
  }

  get expiresAt(): string | null {
    return this.read('KnExpiresAt');
  }
  set expiresAt(expiresAt: string | null) {
    this.write('KnExpiresAt', expiresAt);
  }

  async getRefreshToken(): Promise<string | null> {
    const byteString = await this.findLatest();
    return byteString ? decrypt({ key: this.secret, cryptoKey: this.cipherKey, byteString }) : null;
  }

  /** Whether the browser died right after a sign-out, and has come back with what there was before. */
  async hasEnded(): Promise<boolean> {
    return (await this.findLatest()) === null;
  }

  /** Enciphering takes a moment: a later write, a sign-out above all, must win. */
  async setRefreshToken(token: string | null): Promise<void> {
    const write = ++this.writes;
    if (!token) {
      const former = this.read('KnRefreshToken');
      if (former) void this.durable.end(former);
      return this.write('KnRefreshToken', null);
    }
    const { byteString, cryptoKey } = await encrypt(this.secret, token);
    this.cipherKey = cryptoKey;
    if (write !== this.writes || !this.isOurs) return;
    void this.durable.keep(byteString, this.read('KnRefreshToken'));
    this.write('KnRefreshToken', byteString);
  }

  /** Nobody is signed in as soon as the call returns, also while its promise is pending. */
  clear(): Promise<void> {
    this.limitedToken = null;
    this.token = null;
    this.expiresAt = null;
    return this.setRefreshToken(null);
  }

  /** Nothing when none is stored, null when its session has ended. */
  private async findLatest(): Promise<string | null | undefined> {
    const stored = this.read('KnRefreshToken');
    return stored ? this.durable.findLatest(stored) : undefined;
  }

  private get secret(): string {
    return this.environment.korvane.appSecret;
  }

  private get isOurs(): boolean {
    return this.session?.isOurs ?? true;
  }

  private read(key: TokenKey): string | null {
    return this.isOurs ? this.storage.getItem(key) : null;
  }

  private write(key: TokenKey, text: string | null): void {
    if (text) {
      if (!this.isOurs) this.takeOver();
      this.storage.setItem(key, text);
    } else if (this.isOurs) {
      this.storage.removeItem(key);
    }
  }

  /** The former user of the tab goes first: its own tokens are nobody else's. */
  private takeOver(): void {
    tokenKeys.forEach((key) => this.storage.removeItem(key));
    this.session?.takeOver();
  }
}
