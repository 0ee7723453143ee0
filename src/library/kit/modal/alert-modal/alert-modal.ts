/*
 * Shows a title and a markdown message until the user closes it. The button in the bar and the one
 * in the footer both call `runtime.close()` without a value, so whoever opened it learns nothing
 * of which was used.
 */
import { Component } from '@angular/core';
import { Autofocus } from '../../autofocus/autofocus';
import { Icon } from '../../icon/icon';
import { MarkdownRenderer } from '../../markdown/markdown-renderer';
import { Modal } from '../modal';

export interface AlertModalData {
  /**
   * Shown as plain text, unlike the message.
   */
  title: string;
  /** Markdown. */
  message?: string;
  confirmLabel: string;
  /**
   * The button holds just an icon, so this title names it.
   */
  closeButtonLabel: string;
}

@Component({
  selector: 'kn-alert-modal',
  imports: [Autofocus, Icon, MarkdownRenderer],
  template: `
    <header class="kn-app-bar flat">
      <button type="button" class="kn-action" [title]="data.closeButtonLabel" (click)="runtime.close()">
        <kn-icon name="close" />
      </button>
      <h2>{{ data.title }}</h2>
    </header>
    <section class="kn-scrolls" dialogMessage [markdownRenderer]="data.message"></section>
    <footer>
      <button type="button" class="kn-button" knAutofocus (click)="runtime.close()">
        {{ data.confirmLabel }}
      </button>
    </footer>
  `,
  styleUrl: '../message-modal.css',
  host: { class: 'kn-form-card' },
})
export class AlertModal extends Modal<AlertModalData> {}
