import { Component } from '@angular/core';
import { MarkdownRenderer } from '../../markdown/markdown-renderer';
import { CloseButton } from '../close-button/close-button';
import { Modal } from '../modal';

/** Shows a help text, which is its data. */
@Component({
  selector: 'kn-help-modal',
  imports: [CloseButton, MarkdownRenderer],
  template: `
    <section class="kn-scrolls body-copy" tabindex="0">
      <kn-close-button />
      <div [markdownRenderer]="data"></div>
    </section>
  `,
  styleUrl: '../viewer-modal.css',
  host: { class: 'kn-form-card' },
})
export class HelpModal extends Modal<string> {}
