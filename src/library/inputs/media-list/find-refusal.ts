import { AllowedFileType } from '@sdk';
import { CommonTK } from '@library/foundation/dictionaries/common';

const largestSize = 100 * 1024;

/** The key of the text that says why a file can't be uploaded. */
export function findRefusal(file: File, allowedTypes?: readonly AllowedFileType[]): string | undefined {
  if (allowedTypes && !allowedTypes.some((type) => isOfType(file, type))) {
    return CommonTK.UploadErrorFileTypeDeniedMessage;
  }
  // A camera that failed leaves a photo without a picture.
  if (!file.size) return CommonTK.UploadErrorFileEmptyMessage;
  const isTooLarge = Math.round(file.size / 1024) > largestSize;
  return isTooLarge ? CommonTK.UploadErrorFileToLargeMessage : undefined;
}

function isOfType(file: File, { extensions, mimeTypes }: AllowedFileType): boolean {
  const extension = `.${file.name.split('.').at(-1)}`.toLowerCase();
  return extensions.includes(extension) && mimeTypes.includes(file.type);
}
