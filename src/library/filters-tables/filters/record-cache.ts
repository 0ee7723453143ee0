import { judgeFailure } from '@sdk';

/** Asks once for each record; what failed is asked for again. */
export class RecordCache<Item> {
  private readonly requests = new Map<string, Promise<Item | null | undefined>>();
  private readonly items = new Map<string, Item>();

  keep(id: string, item: Item): void {
    this.items.set(id, item);
  }

  /** What is there without a request. */
  find(id: string): Item | undefined {
    return this.items.get(id);
  }

  /** Gives null where there is no such record, and nothing for one that could not be asked for. */
  async get(id: string, load: () => Promise<Item | null | undefined>): Promise<Item | null | undefined> {
    const known = this.items.get(id);
    if (known) return known;
    const request = this.requests.get(id) ?? load();
    this.requests.set(id, request);
    try {
      const item = await request;
      if (item) this.items.set(id, item);
      return item;
    } catch (error) {
      if (judgeFailure(error) === 'refused') return null;
      this.requests.delete(id);
      return undefined;
    }
  }
}
