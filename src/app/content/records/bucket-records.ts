/*
 * Gives access to the submissions of one bucket and checks the user's rights before it reads,
 * lists or counts. Those requests go straight to the platform through the client. Saving takes
 * another way: the record is put in the queue, and `sendForm` then sends it from there. Files
 * chosen for a form pass through the same queue, under the identifier of their submission.
 */
import { inject } from '@angular/core';
import { Config } from '@app/core/config/app-config';
import { ErrorService } from '@app/core/errors/error-service';
import { Permissions } from '@app/core/permissions/permissions';
import { getBucketDocumentPath, getBucketDocumentsPath } from '@app/core/permissions/resource-paths';
import { RecentAnswers } from '@app/core/recent-answers';
import { RuntimeDefinition } from '@library/data/runtime-definition';
import { FileUploader } from '@library/foundation/forms/file-uploader';
import {
  Client,
  FormData,
  FormDataClient,
  FormDataOptions,
  PermissionAction,
  Query,
  RequestOptions,
} from '@sdk';
import { OfflineQueue } from '../queue/offline-queue';
import { ShellFormFileUploader } from '../queue/shell-form-file-uploader';
import { FormSaveOutcome, FormSaveResult } from './form-save-result';
import { QueuedRecords } from './queued-records';
import { RecordHome, RecordSaveOptions } from './record-home';
import { sendForm } from './send-form';

/** The submissions of one bucket, as far as the user may see and change them. */
export class BucketRecords implements RecordHome {
  private readonly client: FormDataClient;
  private readonly config = inject(Config).korvane;
  private readonly permissions = inject(Permissions);
  private readonly errors = inject(ErrorService);
  private readonly queue = inject(OfflineQueue);
  private readonly queued = inject(QueuedRecords);
  private readonly recent = inject(RecentAnswers);

  /**
   * The fields and the client use `inject`, so an instance can only be made within an injection
   * context.
   */
  constructor(private readonly place: FormDataOptions) {
    this.client = new FormDataClient(inject(Client), place);
  }

  get bucket(): string {
    return this.place.bucket;
  }

  get(id: string, options?: RequestOptions): Promise<FormData> {
    // Throws before any request is made, and directly: the method is not async, so a caller gets
    // no promise to catch from.
    this.demand(PermissionAction.Read, this.pathOf(id));
    return this.client.get(id, options);
  }

  /** Asks quietly: a screen repeats it for as long as it is open. */
  getRevision(id: string): Promise<string | undefined> {
    this.demand(PermissionAction.Read, this.pathOf(id));
    return this.client.getRevision(id, { skipExecutionEmit: true });
  }

  query(query?: Query, options?: RequestOptions): Promise<FormData[]> {
    this.demand(PermissionAction.List, this.path);
    return this.client.query(query, options);
  }

  /** Gives nothing where the platform does not count. */
  async count(query?: Query, options?: RequestOptions): Promise<number | undefined> {
    // Comes before the permission check, so that a user without rights gets `undefined` here too
    // and no error. Missing settings count as no indexing.
    if (this.config.tenantSettings?.features?.['indexing'] !== true) return undefined;
    this.demand(PermissionAction.List, this.path);
    return this.client.count(query, options);
  }

  getDownloadUrl(query?: Query): string {
    return this.client.getDownloadUrl(query);
  }

  /**
   * The files are stored under `id` before the record is saved, so it must be the one that the
   * record will have.
   */
  getFileUploader(id: string): FileUploader {
    return new ShellFormFileUploader(this.client, this.queue, id);
  }

  /** In the queue first: what fails on the way from there is part of the outcome. */
  async save(
    record: FormData,
    definition: RuntimeDefinition,
    options?: RecordSaveOptions,
  ): Promise<FormSaveOutcome> {
    // `skipNotify` stands last and so wins over what the caller passes.
    const stored = await this.queued.save(record, definition, { ...options, skipNotify: true });
    // Nothing is sent after a conflict; the caller gets it as the outcome.
    if (stored.result === FormSaveResult.Conflict) return stored;
    // The record must have an identifier by now, as `sendForm` is given nothing else to find it
    // by.
    const outcome = await sendForm(this.queue, record.id!);
    // The form may have another version by now, which asks for more.
    if (outcome.refusal) this.recent.forget();
    return outcome;
  }

  /**
   * Asks about the bucket as a whole, since a new record has no path of its own yet; `mayUpdate`
   * asks about the single document.
   */
  mayAdd(record?: FormData): boolean {
    return this.permissions.may(PermissionAction.Add, this.path, record);
  }

  mayUpdate(record: FormData): boolean {
    return this.permissions.may(PermissionAction.Update, this.pathOf(record.id!), record);
  }

  private get path(): string[] {
    return getBucketDocumentsPath(this.place.projectId, this.bucket);
  }

  private pathOf(id: string): string[] {
    return getBucketDocumentPath(this.place.projectId, this.bucket, id);
  }

  /**
   * Turns a missing right into an exception, so it has to run before the request that it guards.
   */
  private demand(action: PermissionAction, path: readonly string[]): void {
    if (!this.permissions.may(action, path)) throw this.errors.createForbiddenError();
  }
}
