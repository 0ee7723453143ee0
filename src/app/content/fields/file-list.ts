import { Component, computed } from '@angular/core';
import { FieldDisplay } from '@library/content-display/fields/field-display';
import { FileListDisplay, PublishedFile } from '@library/content-display/fields/file-list-display';
import { FieldTemplate } from '@sdk';
import { PdfViewer } from '../pdf/pdf-viewer/pdf-viewer';

/** Files as links; with the template "pdf" the first of them as a document to read. */
@Component({
  selector: 'kv-file-list',
  imports: [FileListDisplay, PdfViewer],
  template: `
    @if (document(); as document) {
      <kh-pdf-viewer [content]="document" />
    } @else if (content()?.length) {
      <kn-file-list-display [field]="field()" [content]="content()" />
    }
  `,
})
export class FileList extends FieldDisplay<PublishedFile[]> {
  protected readonly document = computed(
    () => this.field()?.template === FieldTemplate.Pdf && (this.content()?.[0] ?? {}),
  );
}
