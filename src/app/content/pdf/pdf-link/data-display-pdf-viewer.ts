/*
 * Renders a label as a link and passes the attachment id to PdfViewerLink; isDataAccepted tells
 * whether an unknown value fits the required input.
 */
import { Component, input } from '@angular/core';
import { DataDisplayPdfValue } from '@library/data/display/data-display-value';
import { isDictionary, isString } from '@sdk';
import { PdfViewerLink } from './pdf-viewer-link';

/** A link that opens its document over the page. */
@Component({
  selector: 'kh-data-display-pdf-viewer',
  imports: [PdfViewerLink],
  template: `<a role="link" [pdfViewerLink]="data().pdfAttachmentId" [label]="data().label">{{
    data().label
  }}</a>`,
  styleUrl: '../../../../library/display/components/data-display-value.css',
})
export class DataDisplayPdfViewer {
  static isDataAccepted(value: unknown): value is DataDisplayPdfValue {
    // Exactly these two keys are accepted: a record with a label, a pdfAttachmentId and any third
    // key is turned down.
    return (
      isDictionary(value) &&
      Object.keys(value).length === 2 &&
      isString(value['label']) &&
      isString(value['pdfAttachmentId'])
    );
  }

  readonly data = input.required<DataDisplayPdfValue>();
}
