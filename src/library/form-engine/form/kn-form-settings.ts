import { Service, inject } from '@angular/core';
import { AllowedFileType, ErrorType, TenantClient, isKnError } from '@sdk';
import { FileUploader } from '@library/foundation/forms/file-uploader';
import { DataLoaderFactory } from '@library/data/loaders/data-loader-factory';
import type { FormSettings } from './form-settings';

@Service()
export class KnFormSettings implements FormSettings {
  private readonly tenantClient = inject(TenantClient);
  private allowedFileTypes?: Promise<AllowedFileType[]>;

  readonly dataLoaderFactory = inject(DataLoaderFactory);
  uploader?: FileUploader;
  print?: boolean;
  dataSourceMinSearchLength?: number;

  /** Asks the platform once; again only when it could not be reached. */
  async getAllowedFileTypes(): Promise<AllowedFileType[]> {
    if (this.print) return [];
    return (this.allowedFileTypes ??= this.loadAllowedFileTypes());
  }

  private async loadAllowedFileTypes(): Promise<AllowedFileType[]> {
    try {
      return await this.tenantClient.getAllowedFileTypes();
    } catch (error) {
      console.error('Failed to get allowed file types', error);
      if (isKnError(error) && error.type === ErrorType.Connection) this.allowedFileTypes = undefined;
      return [];
    }
  }
}
