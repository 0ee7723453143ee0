import { Component } from '@angular/core';
import { Autofocus } from '../../autofocus/autofocus';
import { MarkdownRenderer } from '../../markdown/markdown-renderer';
import { Modal } from '../modal';

export interface ConfirmModalData {
  title: string;
  /** Markdown. */
  message: string;
  cancelLabel: string;
  confirmLabel: string;
  /** Something is lost for good when the user confirms. */
  isDestructive?: boolean;
}

@Component({
  selector: 'kn-confirm-modal',
  imports: [Autofocus, MarkdownRenderer],
  template: `
    <header class="kn-app-bar flat">
      <h2>{{ data.title }}</h2>
    </header>
    <section dialogMessage [markdownRenderer]="data.message"></section>
    <footer>
      <button
        type="button"
        class="kn-button"
        [class.secondary]="!data.isDestructive"
        (click)="runtime.close(false)"
      >
        {{ data.cancelLabel }}
      </button>
      <button
        type="button"
        class="kn-button"
        [class.secondary]="data.isDestructive"
        [class.error]="data.isDestructive"
        knAutofocus
        (click)="confirm($event)"
      >
        {{ data.confirmLabel }}
      </button>
    </footer>
  `,
  styleUrl: '../message-modal.css',
  host: { class: 'kn-form-card' },
})
export class ConfirmModal extends Modal<ConfirmModalData, boolean> {
  private latestKey = performance.now();

  /**
   * The focus is here as soon as the question opens. A key that was meant for the screen below, or is still held
   * down, must destroy nothing.
   */
  protected confirm({ detail: pointerClicks }: MouseEvent): void {
    const isHurried = !pointerClicks && performance.now() - this.latestKey < 700;
    this.latestKey = performance.now();
    if (!this.data.isDestructive || !isHurried) this.runtime.close(true);
  }
}
