/*
 * Finds units by id, by search or as the children of another unit, with GET requests below one
 * address. Because ids travel in the address, `getUnits` splits a long list over several requests
 * and joins the answers into one array.
 */
import { APIPath } from '../api/api-path';
import type { HierarchyUnitExtended } from '../models/hierarchy-unit-extended';
import { answers } from '../requests/answers';
import type { StrictClient } from '../transport/strict-client';
import type { RequestOptions } from '../transport/request-options';

/** How many units one address can name: servers refuse those that are too long. */
const longest = 100;

/** Reads the tenant's tree of organisational units. */
export class HierarchyClient {
  constructor(private readonly client: StrictClient) {}

  async getUnit(id: string, options?: RequestOptions): Promise<HierarchyUnitExtended> {
    return this.client.get(this.url(id), { ...options, isAnswer: answers.record });
  }

  async getUnits(ids: string[], options?: RequestOptions): Promise<HierarchyUnitExtended[]> {
    // 250 ids make three portions, of 100, 100 and 50, as `slice` stops at the end of the list. An
    // empty list makes none, so nothing is requested and the result is an empty array.
    const portions = Array.from({ length: Math.ceil(ids.length / longest) }, (_, index) =>
      ids.slice(index * longest, (index + 1) * longest),
    );
    // The requests start together, without waiting for one another. `ids` follows the caller's
    // params, which are kept but cannot replace it.
    const units = portions.map((portion) =>
      this.client.get<HierarchyUnitExtended[]>(this.url(), {
        ...options,
        params: { ...options?.params, ids: portion.join(',') },
        isAnswer: answers.list,
      }),
    );
    // `Promise.all` keeps the order of the portions, whichever answer arrives first. One failed
    // portion rejects the whole call, and units named in two portions are not merged.
    return (await Promise.all(units)).flat();
  }

  /** The params of the options take the place of `params`. */
  async search(params: Record<string, unknown>, options?: RequestOptions): Promise<HierarchyUnitExtended[]> {
    // The replacement is of the whole object, not key by key as in `getUnits`.
    return this.client.get(this.url(), { params, ...options, isAnswer: answers.list });
  }

  async getUnitChildren(id: string, options?: RequestOptions): Promise<HierarchyUnitExtended[]> {
    return this.client.get(this.url(id, APIPath.HierarchyChildren), { ...options, isAnswer: answers.list });
  }

  private url(...segments: string[]): string {
    return this.client.buildUrl(APIPath.HierarchyUnits, ...segments);
  }
}
