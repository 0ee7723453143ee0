/*
 * Reads and saves companies through the strict client, passing along the rule that the answer must
 * meet: a list for a query, a record with an id otherwise.
 */
import { APIPath } from '../api/api-path';
import type { Company } from '../models/company';
import type { Unsaved } from '../models/unsaved';
import type { Query } from '../query/query';
import { stringifyQuery } from '../query/stringify-query';
import { answers } from '../requests/answers';
import type { StrictClient } from '../transport/strict-client';
import type { RequestOptions } from '../transport/request-options';

export class CompaniesClient {
  constructor(private readonly client: StrictClient) {}

  async query(query: Query, options?: RequestOptions): Promise<Company[]> {
    // The caller's options are spread first, so they cannot replace the query or the rule.
    return this.client.get(this.url(), { ...options, query: stringifyQuery(query), isAnswer: answers.list });
  }

  async get(id: string, options?: RequestOptions): Promise<Company> {
    return this.client.get(this.url(id), { ...options, isAnswer: answers.record });
  }

  /**
   * The id decides: with one the company is put to its own address, while a missing or empty id
   * posts it to the collection.
   */
  async save(company: Unsaved<Company>, options?: RequestOptions): Promise<Company> {
    const request = { ...options, isAnswer: answers.record };
    return company.id
      ? this.client.put(this.url(company.id), company, request)
      : this.client.post(this.url(), { ...request, body: company });
  }

  private url(...segments: string[]): string {
    return this.client.buildUrl(APIPath.Companies, ...segments);
  }
}
