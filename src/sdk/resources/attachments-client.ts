/*
 * Builds the address of a file and completes it with a download token. The address has to be built
 * first, because the token is requested for it.
 */
import { APIPath } from '../api/api-path';
import { appendParamsToUrl } from '../requests/params';
import type { StrictClient } from '../transport/strict-client';
import type { ProjectContentOptions } from './project-content-options';
import { projectPath } from './project-path';

export class AttachmentsClient {
  constructor(
    private readonly client: StrictClient,
    private readonly options: ProjectContentOptions,
  ) {}

  /** An address that a browser can open, and for a short time only. */
  async getAttachmentUrl(id: string, params: Record<string, unknown> = {}): Promise<string> {
    const url = this.client.buildUrl(
      ...projectPath(this.options),
      APIPath.FormData,
      APIPath.FormDataFiles,
      id,
    );
    const { token } = await this.client.getDownloadToken(url);
    // Takes out a token that the caller passed, so the fresh one is the only one and stands last.
    const { _dlt, ...others } = params;
    return appendParamsToUrl(url, { ...others, _dlt: token });
  }
}
