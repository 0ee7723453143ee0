/*
 * Sends a POST whose address names a project, a transaction and an id.
 */
import { APIPath } from '../api/api-path';
import { answers } from '../requests/answers';
import type { StrictClient } from '../transport/strict-client';
import type { RequestOptions } from '../transport/request-options';
import type { ProjectContentOptions } from './project-content-options';

export class ExternalDataTransactionsClient {
  constructor(
    private readonly client: StrictClient,
    private readonly project: ProjectContentOptions,
  ) {}

  async post(transaction: string, id: string, options?: RequestOptions): Promise<unknown> {
    const { projectId } = this.project;
    // The method adds no body of its own; one can come in through `options`. The project id is
    // taken at call time, so the current project is the one addressed.
    return this.client.post(
      this.client.buildUrl(APIPath.Projects, projectId, APIPath.ExternalDataTransactions, transaction, id),
      { ...options, isAnswer: answers.none },
    );
  }
}
