/*
 * Makes its host a pressable link that shows a PDF attachment in a large modal, and hands over a
 * way to find the address instead of the address itself.
 */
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

  protected open(event: Event): void {
    // Both come before the check for a client, so that a click without one doesn't reach the row
    // either.
    event.preventDefault();
    event.stopPropagation();
    const { attachments } = this;
    if (!attachments) return console.warn('AttachmentsClient not provided');
    const id = this.pdfViewerLink();
    // The id is fixed at the click, while the address is asked for on each call.
    const findUrl = () => attachments.getAttachmentUrl(id);
    void this.modals.openLarge(PdfViewerModal, { id, findUrl, title: this.label() });
  }
}
