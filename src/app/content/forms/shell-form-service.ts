import { DestroyRef, Service, inject } from '@angular/core';
import { Config } from '@app/core/config/app-config';
import { ErrorService } from '@app/core/errors/error-service';
import {
  getBucketDocumentPath,
  getBucketDocumentsPath,
  getFormPath,
} from '@app/core/permissions/resource-paths';
import { GrantedInfo } from '@app/core/permissions/permission-checker';
import { Authentication } from '@app/core/session/auth-service';
import { RuntimeDefinition } from '@library/data/runtime-definition';
import { RuntimeDefinitionAdapter } from '@library/form-engine/definition/runtime-definition-adapter';
import { ContextProvider } from '@library/foundation/expressions/context-provider';
import { FileUploader } from '@library/foundation/forms/file-uploader';
import {
  Client,
  Definition,
  ErrorType,
  FormData,
  FormDataClient,
  KnRequestError,
  PermissionAction,
  PublishedContent,
  Query,
  RequestOptions,
  ensureKnRequestError,
} from '@sdk';
import { OfflineQueue } from '../queue/offline-queue';
import { OpenForms } from '../queue/open-forms';
import { isRefusal } from '../queue/refusal';
import { ShellFormFileUploader } from '../queue/shell-form-file-uploader';
import { FormSaveOutcome, FormSaveResult } from './form-save-result';

/** The submissions of one bucket, as one screen reads and writes them: each screen provides its own. */
@Service({ autoProvided: false })
export class ShellFormService {
  private readonly platform = inject(Client);
  private readonly config = inject(Config).korvane;
  private readonly auth = inject(Authentication);
  private readonly content = inject(PublishedContent);
  private readonly errors = inject(ErrorService);
  private readonly queue = inject(OfflineQueue);
  private readonly context = inject(ContextProvider);
  private readonly definitions = inject(RuntimeDefinitionAdapter);
  private readonly destroyRef = inject(DestroyRef);
  private target?: { bucket: string; client: FormDataClient };

  /** Comes before everything else, and again for another bucket. */
  init(bucket: string): void {
    const { projectId, preview } = this.config;
    this.target = { bucket, client: new FormDataClient(this.platform, { projectId, preview, bucket }) };
  }

  get bucket(): string {
    return this.getTarget().bucket;
  }

  getFileUploader(dataId: string): FileUploader {
    const { client } = this.getTarget();
    this.destroyRef.onDestroy(OpenForms.register(dataId));
    return new ShellFormFileUploader(client, this.queue, dataId);
  }

  getFormData(id: string): Promise<FormData> {
    const { bucket, client } = this.getTarget();
    this.demand(PermissionAction.Read, getBucketDocumentPath(this.config.projectId, bucket, id));
    return client.get(id);
  }

  /** Asks quietly: a screen repeats it for as long as it is open. */
  getFormDataRevision(id: string): Promise<string | undefined> {
    const { bucket, client } = this.getTarget();
    this.demand(PermissionAction.Read, getBucketDocumentPath(this.config.projectId, bucket, id));
    return client.getRevision(id, { skipExecutionEmit: true });
  }

  query(query?: Query, options?: RequestOptions): Promise<FormData[]> {
    const { bucket, client } = this.getTarget();
    this.demand(PermissionAction.List, getBucketDocumentsPath(this.config.projectId, bucket));
    return client.query(query, options);
  }

  /** Gives nothing where the platform does not count. */
  async count(query?: Query, options?: RequestOptions): Promise<number | undefined> {
    const { bucket, client } = this.getTarget();
    if (this.config.tenantSettings?.features?.['indexing'] !== true) return undefined;
    this.demand(PermissionAction.List, getBucketDocumentsPath(this.config.projectId, bucket));
    return client.count(query, options);
  }

  getDownloadUrl(query?: Query): string {
    return this.getTarget().client.getDownloadUrl(query);
  }

  async getFormDefinition(identifier: string, version?: number): Promise<RuntimeDefinition> {
    try {
      const path = getFormPath(this.config.projectId, identifier);
      this.demand(PermissionAction.Read, path);
      const definition = await this.content.getForm(identifier, version);
      const isOutdated = version !== undefined && (await this.hasRollingVersion(definition));
      return await this.definitions.transform(isOutdated ? await this.getLatest(definition) : definition);
    } catch (error) {
      throw this.errors.createLoadError(identifier, error);
    }
  }

  /** Whether new records may be stored; with one, whether it may be. */
  canAdd(record?: FormData): boolean {
    const path = getBucketDocumentsPath(this.config.projectId, this.bucket);
    return record
      ? this.auth.getGrantedInfo(path, PermissionAction.Add, record, this.context.get()).granted
      : this.auth.getGrantedInfoWithoutCondition(path, PermissionAction.Add).granted;
  }

  canUpdate(record: FormData): boolean {
    const path = getBucketDocumentPath(this.config.projectId, this.bucket, record.id!);
    return this.auth.getGrantedInfo(path, PermissionAction.Update, record, this.context.get()).granted;
  }

  /**
   * Stores the submission on the device, which `onStored` hears of, then sends it. Every failure is part of the
   * outcome.
   */
  async save(
    formData: FormData,
    definition: RuntimeDefinition,
    onStored?: () => void,
  ): Promise<FormSaveOutcome> {
    let result = FormSaveResult.Failed;
    try {
      this.getTarget();
      await this.queue.save(formData, definition, { skipNotify: true });
      result = FormSaveResult.Queued;
      onStored?.();
      const data = await this.queue.upload(formData.id!);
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

  private getTarget() {
    if (!this.target) throw new KnRequestError('Set bucket first');
    return this.target;
  }

  /** The records of such a bucket follow the latest version of their form. */
  private async hasRollingVersion({ bucket }: Definition): Promise<boolean> {
    return !!bucket && (await this.content.getBucket(bucket)).hasRollingVersion === true;
  }

  private async getLatest(definition: Definition): Promise<Definition> {
    const { identifier, version } = definition;
    const path = getFormPath(this.config.projectId, identifier);
    this.check(this.auth.getGrantedInfo(path, PermissionAction.Read, definition, this.context.get()));
    const latest = await this.content.getForm(identifier);
    if (latest.version !== version) {
      console.warn(
        `ShellFormService.getFormDefinition - requested for rollingVersion form ${identifier} version ${version} ` +
          `instead of ${latest.version}, version ${latest.version} will be used.`,
      );
    }
    return latest;
  }

  private demand(action: PermissionAction, path: readonly string[]): void {
    this.check(this.auth.getGrantedInfoWithoutCondition(path, action));
  }

  private check({ granted }: GrantedInfo): void {
    if (!granted) throw new KnRequestError(this.errors.forbiddenRequestErrorMessage, ErrorType.Forbidden);
  }
}
