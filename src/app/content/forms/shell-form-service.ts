/*
 * Passes reading, querying, counting and saving on to the records of one bucket, which `init`
 * picks and the private `records` getter hands out. Before `init`, whatever goes through that
 * getter throws, except that `save` turns errors into a `Failed` outcome. Form definitions don't
 * depend on a bucket.
 */
import { DestroyRef, Service, inject } from '@angular/core';
import { RuntimeDefinition } from '@library/data/runtime-definition';
import { FileUploader } from '@library/foundation/forms/file-uploader';
import { FormData, KnRequestError, Query, RequestOptions } from '@sdk';
import { OpenForms } from '../queue/open-forms';
import { BucketRecords } from '../records/bucket-records';
import { FormSaveOutcome, FormSaveResult } from '../records/form-save-result';
import { Records } from '../records/records';
import { FormDefinitions } from './form-definitions';

/** The records of the bucket that a screen has named, and the forms. `Records` serves without being told first. */
@Service({ autoProvided: false })
export class ShellFormService {
  private readonly allRecords = inject(Records);
  private readonly definitions = inject(FormDefinitions);
  private readonly destroyRef = inject(DestroyRef);
  private named?: BucketRecords;

  /** Comes before everything else, and again for another bucket. */
  init(bucket: string): void {
    // Calls that have already started keep the records of the former bucket, as the getter is read
    // once at the start of each.
    this.named = this.allRecords.of(bucket);
  }

  get bucket(): string {
    return this.records.bucket;
  }

  getFileUploader(dataId: string): FileUploader {
    const uploader = this.records.getFileUploader(dataId);
    // `register` gives back the function that ends the registration, so the form counts as open
    // until the injector of this service is destroyed. Asking for the uploader first means that
    // nothing is registered when the bucket is missing.
    this.destroyRef.onDestroy(OpenForms.register(dataId));
    return uploader;
  }

  getFormData(id: string): Promise<FormData> {
    return this.records.get(id);
  }

  getFormDataRevision(id: string): Promise<string | undefined> {
    return this.records.getRevision(id);
  }

  getFormDefinition(identifier: string, version?: number): Promise<RuntimeDefinition> {
    return this.definitions.get(identifier, version);
  }

  query(query?: Query, options?: RequestOptions): Promise<FormData[]> {
    return this.records.query(query, options);
  }

  count(query?: Query, options?: RequestOptions): Promise<number | undefined> {
    return this.records.count(query, options);
  }

  getDownloadUrl(query?: Query): string {
    return this.records.getDownloadUrl(query);
  }

  async save(formData: FormData, definition: RuntimeDefinition): Promise<FormSaveOutcome> {
    try {
      // The `await` is needed: a promise returned as it is would take its rejection past the
      // `catch`.
      return await this.records.save(formData, definition);
    } catch (error) {
      console.warn('ShellFormService.save - error storing form:', error);
      return { result: FormSaveResult.Failed };
    }
  }

  private get records(): BucketRecords {
    if (!this.named) throw new KnRequestError('Set bucket first');
    return this.named;
  }
}
