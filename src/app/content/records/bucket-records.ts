import { inject } from '@angular/core';
import { Config } from '@app/core/config/app-config';
import { ErrorService } from '@app/core/errors/error-service';
import { getBucketDocumentPath, getBucketDocumentsPath } from '@app/core/permissions/resource-paths';
import { Authentication } from '@app/core/session/auth-service';
import { RuntimeDefinition } from '@library/data/runtime-definition';
import { ContextProvider } from '@library/foundation/expressions/context-provider';
import { FileUploader } from '@library/foundation/forms/file-uploader';
import {
  Client,
  ErrorType,
  FormData,
  FormDataClient,
  FormDataOptions,
  PermissionAction,
  Query,
  RequestOptions,
  ensureKnRequestError,
} from '@sdk';
import { FormSaveOutcome, FormSaveResult } from '../forms/form-save-result';
import { OfflineQueue } from '../queue/offline-queue';
import { isRefusal } from '../queue/refusal';
import { ShellFormFileUploader } from '../queue/shell-form-file-uploader';

/** The submissions of one bucket, as far as the user may see and change them. */
export class BucketRecords {
  private readonly client: FormDataClient;
  private readonly config = inject(Config).korvane;
  private readonly auth = inject(Authentication);
  private readonly context = inject(ContextProvider);
  private readonly errors = inject(ErrorService);
  private readonly queue = inject(OfflineQueue);

  constructor(private readonly place: FormDataOptions) {
    this.client = new FormDataClient(inject(Client), place);
  }

  get bucket(): string {
    return this.place.bucket;
  }

  get(id: string): Promise<FormData> {
    this.demand(PermissionAction.Read, this.pathOf(id));
    return this.client.get(id);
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
    if (this.config.tenantSettings?.features?.['indexing'] !== true) return undefined;
    this.demand(PermissionAction.List, this.path);
    return this.client.count(query, options);
  }

  getDownloadUrl(query?: Query): string {
    return this.client.getDownloadUrl(query);
  }

  getFileUploader(id: string): FileUploader {
    return new ShellFormFileUploader(this.client, this.queue, id);
  }

  /** Whether new records may be stored; with one, whether it may be. */
  mayAdd(record?: FormData): boolean {
    return record
      ? this.auth.getGrantedInfo(this.path, PermissionAction.Add, record, this.context.get()).granted
      : this.auth.getGrantedInfoWithoutCondition(this.path, PermissionAction.Add).granted;
  }

  mayUpdate(record: FormData): boolean {
    const path = this.pathOf(record.id!);
    return this.auth.getGrantedInfo(path, PermissionAction.Update, record, this.context.get()).granted;
  }

  /**
   * Stores the submission on the device, which `onStored` hears of, then sends it. Every failure is part of the
   * outcome.
   */
  async save(
    record: FormData,
    definition: RuntimeDefinition,
    onStored?: () => void,
  ): Promise<FormSaveOutcome> {
    let result = FormSaveResult.Failed;
    try {
      await this.queue.save(record, definition, { skipNotify: true });
      result = FormSaveResult.Queued;
      onStored?.();
      const data = await this.queue.upload(record.id!);
      if (!data) throw new Error('Save failed');
      // An earlier try may have left it in the queue.
      this.queue.emitDeletion();
      return { result: FormSaveResult.Succeed, data };
    } catch (failure) {
      console.warn('ShellFormService.save - error uploading form:', failure);
      if (result === FormSaveResult.Failed) return { result };
      this.queue.emitAddition();
      const error = ensureKnRequestError(failure);
      if (error.type === ErrorType.Conflict) {
        console.warn('ShellFormService.save - conflict, form kept in the OfflineQueue');
        return { result: FormSaveResult.Conflict };
      }
      return { result, ...(isRefusal(error) && { refusal: error }) };
    }
  }

  private get path(): string[] {
    return getBucketDocumentsPath(this.place.projectId, this.bucket);
  }

  private pathOf(id: string): string[] {
    return getBucketDocumentPath(this.place.projectId, this.bucket, id);
  }

  private demand(action: PermissionAction, path: readonly string[]): void {
    if (!this.auth.getGrantedInfoWithoutCondition(path, action).granted)
      throw this.errors.createForbiddenError();
  }
}
