import { ContentClient, Definition, Query, isNotNull } from '@sdk';
import { IDBPDatabase } from 'idb';
import { inTurns } from './in-turns';
import { unlessRefused } from './unless-refused';

interface Entry {
  identifier?: unknown;
  id?: unknown;
}

/** What an author hasn't finished may lack its name: nothing can lead there, and the device has no place for it. */
export const isNamed = ({ identifier, id }: Entry): boolean => isNotNull(identifier ?? id);

/** One version of the published content, as an installation reads it. */
export class ContentSource {
  private listed?: Promise<Definition[]>;

  constructor(
    readonly content: ContentClient,
    readonly isPreview: boolean,
    /** Hears how much of the present kind is there, from 0 to 1. */
    private readonly report: (share: number) => void,
    /** The version on the device, where its user had the same rights. */
    readonly former?: IDBPDatabase,
  ) {}

  /** Their buckets are read after them, too. */
  get forms(): Promise<Definition[]> {
    return (this.listed ??= this.list((query) => this.content.queryForms(query)));
  }

  /** How long a list is shows at its end: until then the bar creeps through the first half. */
  async list<T extends Entry>(read: (query: Query) => Promise<T[]>): Promise<T[]> {
    let requests = 0;
    const all = await this.readAll(async (query) => {
      const page = await read(query);
      requests++;
      this.report(requests / (requests + 10) / 2);
      return page;
    });
    return all ?? [];
  }

  /** Reads what belongs to each. */
  each<T, R>(items: T[], read: (item: T) => Promise<R>): Promise<R[]> {
    let done = 0;
    return inTurns(items, async (item) => {
      const result = await read(item);
      done++;
      this.report((1 + done / items.length) / 2);
      return result;
    });
  }

  /** Page after page, up to the first that is not full. Nothing where the user may not list them. */
  async readAll<T extends Entry>(
    read: (query: Query) => Promise<T[]>,
    pageSize = 50,
  ): Promise<T[] | undefined> {
    const all: T[] = [];
    for (let page: T[] | undefined; !page || page.length >= pageSize; all.push(...page)) {
      page = await unlessRefused(read(new Query().limit(pageSize, all.length)));
      if (!page) return all.length ? all : undefined;
    }
    return all.filter(isNamed);
  }
}
