/*
 * Saves, reads, counts and exports the records of one bucket, and passes files on to the project
 * around it. Records are addressed through `url`, which adds the bucket, and uploads through
 * `projectUrl`, which does not. Revisions link the methods: `getRevision` tells the current one,
 * `save` sends one back as a condition, and `getRevisions` and `getRevisionData` reach the earlier
 * states.
 */
import { APIPath } from '../api/api-path';
import { Formats } from '../api/content-types';
import { HeaderKeys } from '../api/header-keys';
import { isDictionary } from '../guards';
import type { FormData } from '../models/form-data';
import type { Query } from '../query/query';
import { stringifyQuery } from '../query/stringify-query';
import { answers } from '../requests/answers';
import { appendParamsToUrl, composeDownloadUrl } from '../requests/params';
import { buildIfMatchHeaderValue, getEtag } from '../requests/revision';
import { patience } from '../transport/patience';
import type { StrictClient } from '../transport/strict-client';
import type { RequestOptions, UploadOptions, UploadResult } from '../transport/request-options';
import { AttachmentsClient } from './attachments-client';
import { projectPath } from './project-path';

/**
 * Has the fields that `projectPath` reads, so it can be passed there as it is; the optional
 * content version plays no part for records.
 */
export interface FormDataOptions {
  projectId: string;
  preview: boolean;
  bucket: string;
}

interface SaveOptions extends Pick<RequestOptions, 'signal'> {
  /** What the record was based on. */
  revision?: string;
}

/** The submissions of one bucket. */
export class FormDataClient {
  private readonly attachments: AttachmentsClient;

  constructor(
    private readonly client: StrictClient,
    private readonly options: FormDataOptions,
  ) {
    // Handed the same options object, so both clients work from one project and one preview
    // setting.
    this.attachments = new AttachmentsClient(client, options);
  }

  async query(query?: Query, options?: RequestOptions): Promise<FormData[]> {
    return this.client.get(this.url(), { ...options, query: stringifyQuery(query), isAnswer: answers.list });
  }

  async count(query?: Query, options?: RequestOptions): Promise<number> {
    // `patience` stands before the spread, so a caller may replace it; the query and the answer
    // rule stand after it and hold.
    return this.client.get(this.url(APIPath.ResourcesCount), {
      patience: patience.summary,
      ...options,
      query: stringifyQuery(query),
      isAnswer: answers.count,
    });
  }

  async get(id: string, options?: RequestOptions): Promise<FormData> {
    const record = await this.client.get<FormData>(this.url(id), { ...options, isAnswer: answers.record });
    // Fills in the bucket only where the answer names none. Records from `query` and
    // `getRevisions` are not completed in this way.
    return { ...record, _bucket: record._bucket ?? this.options.bucket };
  }

  async getRevision(id: string, options?: RequestOptions): Promise<string | undefined> {
    // A HEAD request is enough, as the revision comes from the answer's entity tag and the record
    // itself is not needed. The result is undefined where `getEtag` finds nothing.
    return getEtag(await this.client.head(this.url(id), options))?.etag;
  }

  /** Fails as a conflict when the record has changed since `revision`. */
  async save(record: FormData, { revision, signal }: SaveOptions = {}): Promise<FormData> {
    const { id } = record;
    // A missing or empty id means a new record, which is posted to the bucket. `revision` is not
    // used in that case.
    if (!id) return this.client.post(this.url(), { body: record, signal, isAnswer: answers.record });
    const match = buildIfMatchHeaderValue([revision]);
    // The conflict check rests on this header. When there is no match value, the put goes out
    // without a condition.
    const headers = match ? { [HeaderKeys.IfMatch]: match } : undefined;
    // The answer must be about the same record: when 'a' is saved, an answer with the id 'b' does
    // not pass.
    const isAnswer = (saved: unknown) => isDictionary(saved) && saved['id'] === id;
    return this.client.put(this.url(id), record, { headers, signal, isAnswer });
  }

  /** Attachments belong to the project, whatever bucket they come through. */
  async uploadAttachment(file: File, options?: UploadOptions): Promise<UploadResult> {
    return this.client.upload(file, this.projectUrl(APIPath.FormDataFiles), options);
  }

  async getRevisions(id: string, options?: RequestOptions): Promise<FormData[]> {
    return this.client.get(this.url(id, APIPath.FormDataRevisions), { ...options, isAnswer: answers.list });
  }

  async getRevisionData(id: string, revision: string, options?: RequestOptions): Promise<FormData> {
    return this.client.get(this.url(id, APIPath.FormDataRevisions, revision), {
      ...options,
      isAnswer: answers.object,
    });
  }

  getAttachmentUrl(id: string, params?: Record<string, unknown>): Promise<string> {
    return this.attachments.getAttachmentUrl(id, params);
  }

  getDownloadUrl(query?: Query, format = Formats.Csv): string {
    // Composes the address without a request. By default, a query for a = 1 gives
    // `?_format=csv&eq(a,number:1)` after the bucket's address.
    return composeDownloadUrl(this.url(), format, query);
  }

  getPrintPDFUrl(id: string, revision?: string, mode?: string): string {
    // Record 1 with revision 2-a ends in `1/revisions/2-a`; without a revision, or with an empty
    // one, it ends in `1`.
    const url = revision ? this.url(id, APIPath.FormDataRevisions, revision) : this.url(id);
    return appendParamsToUrl(url, mode ? { mode } : undefined);
  }

  private url(...segments: string[]): string {
    return this.projectUrl(this.options.bucket, ...segments);
  }

  private projectUrl(...segments: string[]): string {
    // For project p in preview the segments are projects, p, preview, form-data, and then what the
    // caller adds.
    return this.client.buildUrl(...projectPath(this.options), APIPath.FormData, ...segments);
  }
}
