/** Asks once for each record; what failed is asked for again. */
export class RecordCache<Item> {
  private readonly items = new Map<string, Promise<Item | null | undefined>>();

  keep(id: string, item: Item): void {
    this.items.set(id, Promise.resolve(item));
  }

  /** Gives nothing for a record that does not exist or cannot be fetched. */
  async get(id: string, load: () => Promise<Item | null | undefined>): Promise<Item | null | undefined> {
    const request = this.items.get(id) ?? load();
    this.items.set(id, request);
    try {
      return await request;
    } catch {
      this.items.delete(id);
      return undefined;
    }
  }
}
