import { Component, DestroyRef, inject, signal } from '@angular/core';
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

/** In milliseconds: who answers sooner has not read the question. */
const haste = 700;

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
  host: { class: 'kn-form-card', '[class.hurried]': '!isReady()' },
})
export class ConfirmModal extends Modal<ConfirmModalData, boolean> {
  private latestKey = performance.now();
  /** The second of two quick taps, which were meant for the screen below, answers nothing. */
  protected readonly isReady = signal(!this.data.isDestructive);

  constructor() {
    super();
    const timer = setTimeout(() => this.isReady.set(true), haste);
    inject(DestroyRef).onDestroy(() => clearTimeout(timer));
  }

  /**
   * The focus is here as soon as the question opens. A key that was meant for the screen below, or is still held
   * down, must destroy nothing.
   */
  protected confirm({ detail: pointerClicks }: MouseEvent): void {
    const isHurried = !pointerClicks && performance.now() - this.latestKey < haste;
    this.latestKey = performance.now();
    if (!this.data.isDestructive || !isHurried) this.runtime.close(true);
  }
}
