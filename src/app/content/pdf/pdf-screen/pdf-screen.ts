/*
 * Hands the content that `openPdf` has resolved to the viewer, which here fills its positioned
 * parent.
 */
import { Component, input } from '@angular/core';
import { PdfContent, PdfViewer } from '../pdf-viewer/pdf-viewer';

/** A document that the navigation leads to. */
@Component({
  selector: 'kh-pdf-viewer-node',
  imports: [PdfViewer],
  template: `<kh-pdf-viewer class="stretched" [content]="content()" />`,
})
export class PdfScreen {
  readonly content = input.required<PdfContent>();
}
