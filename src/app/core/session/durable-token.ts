import type { DBSchema, IDBPObjectStore } from 'idb';

const name = 'refreshToken';

interface SessionSchema extends DBSchema {
  [name]: { key: string; value: { token: string; replaced: string | null } };
}

type Store = IDBPObjectStore<SessionSchema, [typeof name], typeof name, 'readwrite'>;

/** A database that does not answer must hold up no renewal. */
const patience = 3000;

/**
 * Local storage reaches the disk seconds after it was written. A browser that dies before that comes back with a
 * refresh token that the platform takes no more. This copy of the latest one is on the disk at once.
 */
export class DurableToken {
  private latest: Promise<unknown> = Promise.resolve();

  /** @param replaced what local storage still holds if the browser dies now */
  async keep(token: string, replaced: string | null): Promise<void> {
    await this.run((store) => store.put({ token, replaced }, name));
  }

  async forget(): Promise<void> {
    await this.run((store) => store.delete(name));
  }

  /** What has taken the place of a token that local storage gives. */
  async findSuccessor(token: string): Promise<string | undefined> {
    const late = new Promise<undefined>((resolve) => setTimeout(resolve, patience));
    const copy = await Promise.race([this.run((store) => store.get(name)), late]);
    return copy?.replaced === token ? copy.token : undefined;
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
