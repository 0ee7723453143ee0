/*
 * Narrows the file list question to images: the base class gets another file type, another label
 * and another test of the types that a field allows, and keeps its template.
 */
import { Component } from '@angular/core';
import { AllowedFileType } from '@sdk';
import { IMAGE_FILE_TYPE, IMAGE_FILE_TYPE_LABEL, MediaList } from '@library/inputs/media-list/media-list';
import { FieldInputConnection } from '../field-input';
import { LabelNotes } from '../label-notes';
import { FileListInput } from './file-list-input';

@Component({
  selector: 'kn-image-list-input',
  imports: [FieldInputConnection, LabelNotes, MediaList],
  templateUrl: './file-list-input.html',
})
export class ImageListInput extends FileListInput {
  protected override readonly fileType = IMAGE_FILE_TYPE;
  protected override readonly fileTypeLabel = IMAGE_FILE_TYPE_LABEL;

  protected override accepts({ mimeTypes }: AllowedFileType): boolean {
    // One image type is enough, so ['application/pdf', 'image/png'] passes, while an empty list
    // gives false.
    return mimeTypes.some((type) => type.startsWith('image'));
  }
}
