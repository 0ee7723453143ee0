import { Client, TokenStorage } from '..';
import { answers } from '../requests/answers';

/*
 * What a page runs to be one of several tabs: they share the tokens, as those of the application do.
 * The end-to-end tests call the functions by name.
 */

const keep = (key: string, value: string | null) =>
  value ? localStorage.setItem(key, value) : localStorage.removeItem(key);

class SharedTokens extends TokenStorage {
  get token() {
    return localStorage.getItem('token');
  }
  set token(value) {
    keep('token', value);
  }

  get limitedToken() {
    return localStorage.getItem('limitedToken');
  }
  set limitedToken(value) {
    keep('limitedToken', value);
  }

  get expiresAt() {
    return localStorage.getItem('expiresAt');
  }
  set expiresAt(value) {
    keep('expiresAt', value);
  }

  async getRefreshToken() {
    return localStorage.getItem('refreshToken');
  }
  async setRefreshToken(value: string | null) {
    keep('refreshToken', value);
  }
}

const client = new Client(
  { baseUrl: location.origin, appId: 'com.korvane.veldra.development' },
  new SharedTokens(),
);

Object.assign(globalThis, {
  signIn: () => client.authenticateWithPassword({ username: 'admin', password: 'veldra-demo-1' }),

  signOut: () => localStorage.clear(),

  expire: () => (client.expiresAt = null),

  /** How each of `count` requests that start together ends. */
  read: async (count = 1) => {
    const readings = Array.from({ length: count }, () =>
      client.get(client.buildUrl('me'), { isAnswer: answers.none }),
    );
    const outcomes = await Promise.allSettled(readings);
    return outcomes.map((outcome) => (outcome.status === 'fulfilled' ? 'read' : String(outcome.reason)));
  },
});
