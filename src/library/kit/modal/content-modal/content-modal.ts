/*
 * A viewer for a picture above a markdown text, each drawn only when its field is filled. With
 * neither, just the bar with the close button remains. The scrolling section can take the focus,
 * so that the keyboard can scroll it.
 */
import { Component } from '@angular/core';
import { MarkdownRenderer } from '../../markdown/markdown-renderer';
import { CloseButton } from '../close-button/close-button';
import { Modal } from '../modal';

export interface ContentModalData {
  imageUrl?: string;
  /**
   * When missing, the picture gets an empty alt, which screen readers pass over.
   */
  imageAlt?: string;
  markdown?: string | null;
}

/** Shows a picture, a text, or both. */
@Component({
  selector: 'kn-content-modal',
  imports: [CloseButton, MarkdownRenderer],
  template: `
    <header class="kn-app-bar flat"><kn-close-button /></header>
    @if (data.imageUrl || data.markdown) {
      <section class="kn-scrolls body-copy" tabindex="0">
        @if (data.imageUrl) {
          <img class="kn-paper" [src]="data.imageUrl" [alt]="data.imageAlt ?? ''" />
        }
        @if (data.markdown) {
          <div [markdownRenderer]="data.markdown"></div>
        }
      </section>
    }
  `,
  styleUrl: '../viewer-modal.css',
  host: { class: 'kn-form-card' },
})
export class ContentModal extends Modal<ContentModalData> {}
