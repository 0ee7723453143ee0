import { InjectionToken, inject } from '@angular/core';
import { AllowedFileType } from '@sdk';
import { FileUploader } from '@library/foundation/forms/file-uploader';
import { DataLoaderFactory } from '@library/data/loaders/data-loader-factory';
import { KnFormSettings } from './kn-form-settings';

/** What the application gives its forms. */
export interface FormSettings {
  dataLoaderFactory?: Pick<DataLoaderFactory, 'create'>;
  /** Nothing means every type. */
  getAllowedFileTypes?(): Promise<AllowedFileType[] | undefined>;
  /** Set by the screen before it shows a form. */
  uploader?: FileUploader;
  /** The form is being printed. */
  print?: boolean;
  /** The characters that a search in a data source needs. */
  dataSourceMinSearchLength?: number;
}

export const FormSettings = new InjectionToken<FormSettings>('FormSettings', {
  factory: () => inject(KnFormSettings),
});
