import { APIPath } from '../api/api-path';
import type { HierarchyUnitExtended } from '../models/hierarchy-unit-extended';
import { answers } from '../requests/answers';
import type { StrictClient } from '../transport/strict-client';
import type { RequestOptions } from '../transport/request-options';

/** Reads the tenant's tree of organisational units. */
export class HierarchyClient {
  constructor(private readonly client: StrictClient) {}

  async getUnit(id: string, options?: RequestOptions): Promise<HierarchyUnitExtended> {
    return this.client.get(this.url(id), { ...options, isAnswer: answers.record });
  }

  async getUnits(ids: string[], options?: RequestOptions): Promise<HierarchyUnitExtended[]> {
    return this.client.get(this.url(), {
      ...options,
      params: { ...options?.params, ids: ids.join(',') },
      isAnswer: answers.list,
    });
  }

  /** The params of the options take the place of `params`. */
  async search(params: Record<string, unknown>, options?: RequestOptions): Promise<HierarchyUnitExtended[]> {
    return this.client.get(this.url(), { params, ...options, isAnswer: answers.list });
  }

  async getUnitChildren(id: string, options?: RequestOptions): Promise<HierarchyUnitExtended[]> {
    return this.client.get(this.url(id, APIPath.HierarchyChildren), { ...options, isAnswer: answers.list });
  }

  private url(...segments: string[]): string {
    return this.client.buildUrl(APIPath.HierarchyUnits, ...segments);
  }
}
