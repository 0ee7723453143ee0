/*
 * Keeps an inverted index in the local database: each token is a key, and its value lists the keys
 * of the texts that contain it.
 */
import { LocalDbWrapper } from '../local-db/local-db-wrapper';
import { ContentDbStore } from '../offline/content-stores';
import { toTokens } from './to-tokens';

/** Notes under each word of a text where it stands. */
export class ContentIndexWriter {
  constructor(private readonly db: LocalDbWrapper) {}

  async index(key: string, text: string): Promise<void> {
    const tokens = toTokens(text);
    if (!tokens.size) return;
    await this.db.tx(
      ContentDbStore.Indexes,
      async (transaction) => {
        const store = transaction.objectStore(ContentDbStore.Indexes);
        // Reading and writing share one transaction, so two texts indexed at once cannot overwrite
        // each other's lists. Indexing a, b and a again under one token leaves [a, b].
        const note = async (token: string) => {
          const keys = ((await store.get(token)) as string[] | undefined) ?? [];
          if (!keys.includes(key)) await store.put([...keys, key], token);
        };
        await Promise.all([...tokens].map(note));
      },
      'readwrite',
      'relaxed',
    );
  }
}
