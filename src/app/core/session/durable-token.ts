import type { DBSchema, IDBPObjectStore } from 'idb';
import { waitAtMost } from '../wait-at-most';

/** Tokens are named by their initialisation vector, which gives nothing of them away. */
const nameOf = (token: string) => token.slice(0, 16);
/** The disk is seconds behind, and never by more renewals and sign-outs than this. */
const memory = 20;

interface History {
  /** None after a sign-out. */
  token: string | null;
  /** The names of the tokens whose place `token` has taken, */
  replaced: string[];
  /** and of those whose sessions have ended. */
  ended: string[];
}

const name = 'refreshToken';
const key = 'history';

interface SessionSchema extends DBSchema {
  [name]: { key: string; value: History };
}

type Store = IDBPObjectStore<SessionSchema, [typeof name], typeof name, 'readwrite'>;

/** A database that does not answer must hold up nothing for good, but a slow one may have a sign-out to tell of. */
const patience = 10_000;

/**
 * Local storage reaches the disk seconds after it was written. A browser that dies before that comes back with a
 * refresh token that the platform takes no more, or with a user who has signed out. What became of the latest tokens
 * is on the disk at once.
 */
export class DurableToken {
  private latest: Promise<unknown> = Promise.resolve();

  /** @param replaced the token that was renewed; none at a sign-in */
  async keep(token: string, replaced: string | null): Promise<void> {
    await this.change(({ replaced: earlier, ended }) => ({
      token,
      replaced: replaced ? [nameOf(replaced), ...earlier] : [],
      ended,
    }));
  }

  async end(token: string): Promise<void> {
    await this.change(({ replaced, ended }) => ({
      token: null,
      replaced: [],
      ended: [nameOf(token), ...replaced, ...ended],
    }));
  }

  /** The latest token of the session that the given one began or renewed; null when that session has ended. */
  async findLatest(token: string): Promise<string | null> {
    const history = await waitAtMost(
      patience,
      this.run((store) => store.get(key)),
    );
    if (history?.ended.includes(nameOf(token))) return null;
    return history?.replaced.includes(nameOf(token)) ? history.token : token;
  }

  private change(next: (history: History) => History): Promise<unknown> {
    return this.run(async (store) => {
      const { token, replaced, ended } = next(
        (await store.get(key)) ?? { token: null, replaced: [], ended: [] },
      );
      await store.put({ token, replaced: replaced.slice(0, memory), ended: ended.slice(0, memory) }, key);
    });
  }

  /** One after the other, so that a sign-out has the last word. Never fails: local storage serves without it. */
  private run<T>(work: (store: Store) => Promise<T>): Promise<T | undefined> {
    const outcome = this.latest
      .then(() => withStore(work))
      .catch((error) => {
        console.warn('DurableToken', error);
        return undefined;
      });
    this.latest = outcome;
    return outcome;
  }
}

async function withStore<T>(work: (store: Store) => Promise<T>): Promise<T> {
  const { openDB } = await import('idb');
  const database = await openDB<SessionSchema>('VeldraSession', 1, {
    upgrade: (upgraded) => void upgraded.createObjectStore(name),
  });
  const transaction = database.transaction(name, 'readwrite', { durability: 'strict' });
  // As soon as the transaction has ended: a page that was left must hold nothing open.
  database.close();
  const [result] = await Promise.all([work(transaction.store), transaction.done]);
  return result;
}
