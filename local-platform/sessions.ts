import { randomBytes } from 'node:crypto';
import type { User } from './content/shapes.ts';

export interface Session {
  user: User;
  accessToken: string;
  refreshToken: string;
  expiresAt: number;
  /** Opened with the password alone while a one-time code is still due. */
  isLimited: boolean;
}

const newToken = () => randomBytes(24).toString('base64url');

/** The sign-ins of the platform. A refresh replaces both tokens, so that the former ones are worth nothing. */
export class Sessions {
  readonly #sessions = new Set<Session>();
  readonly #lifetime: number;

  constructor(lifetimeSeconds: number) {
    this.#lifetime = lifetimeSeconds;
  }

  open(user: User, isLimited = false): Session {
    const session = { user, isLimited, ...this.#newTokens() };
    this.#sessions.add(session);
    return session;
  }

  refresh(refreshToken: string): Session | undefined {
    const session = this.#find((one) => one.refreshToken === refreshToken && !one.isLimited);
    return session && Object.assign(session, this.#newTokens());
  }

  /** The session of an access token that is still good. */
  of(accessToken: string): Session | undefined {
    return this.#find((one) => one.accessToken === accessToken && one.expiresAt > Date.now());
  }

  expire(accessToken: string): void {
    const session = this.#find((one) => one.accessToken === accessToken);
    if (session) session.expiresAt = 0;
  }

  close(session: Session): void {
    this.#sessions.delete(session);
  }

  #find(test: (session: Session) => boolean): Session | undefined {
    return [...this.#sessions].find(test);
  }

  #newTokens() {
    const expiresAt = Date.now() + this.#lifetime * 1000;
    return { accessToken: newToken(), refreshToken: newToken(), expiresAt };
  }
}
