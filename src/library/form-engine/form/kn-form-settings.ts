import { Service, inject } from '@angular/core';
import { AllowedFileType, TenantClient, judgeFailure } from '@sdk';
import { FileUploader } from '@library/foundation/forms/file-uploader';
import { DataLoaderFactory } from '@library/data/loaders/data-loader-factory';
import type { FormSettings } from './form-settings';

@Service()
export class KnFormSettings implements FormSettings {
  private readonly tenantClient = inject(TenantClient);
  private allowedFileTypes?: Promise<AllowedFileType[] | undefined>;

  readonly dataLoaderFactory = inject(DataLoaderFactory);
  uploader?: FileUploader;
  print?: boolean;
  dataSourceMinSearchLength?: number;

  /**
   * Asks the platform until it has answered. Until then every type may be chosen, or nobody could take a photo
   * without a network: the platform looks at each file when it arrives.
   */
  async getAllowedFileTypes(): Promise<AllowedFileType[] | undefined> {
    if (this.print) return [];
    return (this.allowedFileTypes ??= this.loadAllowedFileTypes());
  }

  private async loadAllowedFileTypes(): Promise<AllowedFileType[] | undefined> {
    try {
      return await this.tenantClient.getAllowedFileTypes();
    } catch (error) {
      console.error('Failed to get allowed file types', error);
      if (judgeFailure(error) === 'refused') return [];
      this.allowedFileTypes = undefined;
      return undefined;
    }
  }
}
