import { Component } from '@angular/core';
import { CloseButton } from '@library/kit/modal/close-button/close-button';
import { Modal } from '@library/kit/modal/modal';
import { PdfContent, PdfViewer } from '../pdf-viewer/pdf-viewer';

/** Shows a document over the page. */
@Component({
  selector: 'kh-pdf-viewer-modal',
  imports: [CloseButton, PdfViewer],
  template: `
    <header class="kn-app-bar">
      <kn-close-button />
      <h2>{{ data.title }}</h2>
    </header>
    <kh-pdf-viewer class="modal" [content]="data" />
  `,
  host: { class: 'kn-fills kn-form-card' },
})
export class PdfViewerModal extends Modal<PdfContent> {}
