import { APIPath } from '../api/api-path';
import { hasMember } from '../guards';
import type { Company } from '../models/company';
import type { Unsaved } from '../models/unsaved';
import type { Query } from '../query/query';
import { stringifyQuery } from '../query/stringify-query';
import type { Client } from '../transport/client';
import type { RequestOptions } from '../transport/request-options';

export class CompaniesClient {
  constructor(private readonly client: Client) {}

  async query(query: Query, options?: RequestOptions): Promise<Company[]> {
    return this.client.get(this.url(), { ...options, query: stringifyQuery(query) });
  }

  async get(id: string, options?: RequestOptions): Promise<Company> {
    return this.client.get(this.url(id), { ...options, isAnswer: hasMember('id') });
  }

  async save(company: Unsaved<Company>, options?: RequestOptions): Promise<Company> {
    return company.id
      ? this.client.put(this.url(company.id), company, options)
      : this.client.post(this.url(), { ...options, body: company });
  }

  private url(...segments: string[]): string {
    return this.client.buildUrl(APIPath.Companies, ...segments);
  }
}
