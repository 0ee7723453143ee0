/*
 * Fetches outside data for a project with GET requests, either the list of a source or one record
 * of it, at addresses that differ only in the closing id.
 */
import { APIPath } from '../api/api-path';
import { answers } from '../requests/answers';
import type { StrictClient } from '../transport/strict-client';
import type { RequestOptions } from '../transport/request-options';
import type { ProjectContentOptions } from './project-content-options';

/** Reads records that the platform fetches from a project's outside sources. */
export class ExternalDataSourcesClient {
  constructor(
    private readonly client: StrictClient,
    private readonly project: ProjectContentOptions,
  ) {}

  async query(source: string, options?: RequestOptions): Promise<Record<string, unknown>[]> {
    return this.client.get(this.url(source), { ...options, isAnswer: answers.list });
  }

  async get(source: string, id: string, options?: RequestOptions): Promise<Record<string, unknown>> {
    return this.client.get(this.url(source, id), { ...options, isAnswer: answers.object });
  }

  private url(...segments: string[]): string {
    // The project id is read at each call, so a switch of project on the shared options applies to
    // the next request. Preview and version have no influence on the address.
    return this.client.buildUrl(
      APIPath.Projects,
      this.project.projectId,
      APIPath.ExternalDataSources,
      ...segments,
    );
  }
}
