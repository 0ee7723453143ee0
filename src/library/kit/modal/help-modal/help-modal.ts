import { Component, inject } from '@angular/core';
import { MarkdownRenderer } from '../../markdown/markdown-renderer';
import { CloseButton } from '../close-button/close-button';
import { ModalData } from '../modal-config';

/** Shows a help text, which is its data. */
@Component({
  selector: 'kn-help-modal',
  imports: [CloseButton, MarkdownRenderer],
  template: `
    <section class="body-copy" tabindex="0">
      <kn-close-button />
      <div [markdownRenderer]="text"></div>
    </section>
  `,
  styleUrl: '../viewer-modal.css',
  host: { class: 'kn-form-card' },
})
export class HelpModal {
  protected readonly text = inject(ModalData) as string;
}
