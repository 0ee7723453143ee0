/*
 * Chooses between a PDF viewer and the library's list of links for the files of a field. The
 * template asks for the document first and shows the list only when there is none.
 */
import { Component, computed } from '@angular/core';
import { FileListDisplay, PublishedFile } from '@library/content-display/fields/file-list-display';
import { ListDisplay } from '@library/content-display/fields/list-display';
import { FieldTemplate } from '@sdk';
import { PdfViewer } from '../pdf/pdf-viewer/pdf-viewer';

/** Files as links; with the template "pdf" the first of them as a document to read. */
@Component({
  selector: 'kv-file-list',
  imports: [FileListDisplay, PdfViewer],
  template: `
    @if (document(); as document) {
      <kh-pdf-viewer [content]="document" />
    } @else if (items().length) {
      <kn-file-list-display [field]="field()" [content]="content()" />
    }
  `,
})
export class FileList extends ListDisplay<PublishedFile> {
  /**
   * False without the template "pdf". With it, an empty list still gives an empty object, which is
   * truthy, so the viewer stands there even before there is a file.
   */
  protected readonly document = computed(
    () => this.field()?.template === FieldTemplate.Pdf && (this.items()[0] ?? {}),
  );
}
