import { Directive, inject, input } from '@angular/core';
import { ModalService } from '@library/kit/modal/modal.service';
import { Pressable } from '@library/kit/pressable/pressable';
import { AttachmentsClient } from '@sdk';
import { PdfViewerModal } from './pdf-viewer-modal';

/** Opens a document that a record holds; its value is the file's id. */
@Directive({
  selector: '[pdfViewerLink]',
  hostDirectives: [Pressable],
  host: { '(click)': 'open($event)' },
})
export class PdfViewerLink {
  readonly pdfViewerLink = input.required<string>();
  readonly label = input<string>();

  private readonly attachments = inject(AttachmentsClient, { optional: true });
  private readonly modals = inject(ModalService);

  protected async open(event: Event): Promise<void> {
    event.preventDefault();
    event.stopPropagation();
    if (!this.attachments) {
      console.warn('AttachmentsClient not provided');
      return;
    }
    const url = await this.attachments.getAttachmentUrl(this.pdfViewerLink());
    await this.modals.openLarge(PdfViewerModal, { url, title: this.label() });
  }
}
