import { createHash, randomUUID } from 'node:crypto';
import type { StoredDocument } from './content/shapes.ts';
import { refuse } from './http.ts';

/** A submission: answers by field, and metadata whose keys begin with "_". */
export interface Document {
  id: string;
  _rev: string;
  [key: string]: unknown;
}

interface Bucket {
  /** Every revision of each document, the newest last. */
  documents: Map<string, Document[]>;
  lastNumber: number;
  /** Begins the numbers of its documents. */
  numberPrefix: string;
}

export interface BucketContent {
  numberPrefix: string;
  documents: StoredDocument[];
}

interface Origin {
  username: string;
  /** The revision that the save is based on. */
  base?: string;
  at?: Date;
}

/** The submissions of all projects. The preview of a project has buckets of its own. */
export class Documents {
  readonly #buckets = new Map<string, Bucket>();
  readonly #contentOf: (bucket: string) => BucketContent;

  /** What a bucket holds from the start is fetched when somebody first looks into it. */
  constructor(contentOf: (bucket: string) => BucketContent) {
    this.#contentOf = contentOf;
  }

  list(bucket: string): Document[] {
    return [...this.#bucket(bucket).documents.values()].map((revisions) => revisions.at(-1)!);
  }

  revisions(bucket: string, id: string): Document[] {
    return this.#bucket(bucket).documents.get(id) ?? refuse(404, `There is no document ${id}`);
  }

  find(bucket: string, id: string): Document | undefined {
    return this.#bucket(bucket).documents.get(id)?.at(-1);
  }

  /**
   * The document that a save with the revision `base` replaces, if there is one. What changed since then is
   * never overwritten: an existing document needs its current revision.
   */
  basis(bucket: string, id: string, base?: string): Document | undefined {
    const current = this.find(bucket, id);
    if (current && !base) refuse(409, `The document ${id} already exists`);
    if (current && current._rev !== base) refuse(409, `The document was changed since revision ${base}`);
    if (!current && base) refuse(404, `There is no document ${id}`);
    return current;
  }

  save(bucket: string, answers: object, { username, base, at = new Date() }: Origin): Document {
    const { id = randomUUID(), ...rest } = answers as { id?: string };
    const current = this.basis(bucket, id, base);
    const store = this.#bucket(bucket);
    const now = at.toISOString().replace('Z', '+00:00');
    const seq = current?._seq ?? ++store.lastNumber;
    const metadata = {
      _bucket: bucket.split('/').at(-1),
      _origin: 'user',
      _seq: seq,
      _seqId: `${store.numberPrefix}${String(seq).padStart(4, '0')}`,
      _createdAt: current?._createdAt ?? now,
      _createdBy: current?._createdBy ?? username,
      _storedAt: now,
      _lastModifiedAt: now,
      _lastModifiedBy: username,
    };
    const revisions = store.documents.get(id) ?? [];
    const content = { ...rest, ...metadata };
    const digest = createHash('md5').update(JSON.stringify(content)).digest('hex').slice(0, 8);
    const saved = { id, ...content, _rev: `${revisions.length + 1}-${digest}` };
    store.documents.set(id, [...revisions, saved]);
    return saved;
  }

  #bucket(name: string): Bucket {
    const known = this.#buckets.get(name);
    if (known) return known;
    const { numberPrefix, documents } = this.#contentOf(name);
    const bucket: Bucket = { documents: new Map(), lastNumber: 0, numberPrefix };
    this.#buckets.set(name, bucket);
    for (const { bucket: _bucket, by: username, at, ...answers } of documents) {
      this.save(name, answers, { username, at, base: this.find(name, answers.id)?._rev });
    }
    return bucket;
  }
}
