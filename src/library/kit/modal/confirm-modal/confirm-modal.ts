import { Component, DestroyRef, effect, inject, signal, untracked } from '@angular/core';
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
  /** Reads signals: once it says so, the question has answered itself with yes. */
  isSettled?: () => boolean;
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
    <section class="kn-scrolls" dialogMessage [markdownRenderer]="data.message"></section>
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
        [attr.aria-disabled]="!isReady() || null"
        (keydown)="takeOnce($event)"
        (click)="confirm()"
      >
        {{ data.confirmLabel }}
      </button>
    </footer>
  `,
  styleUrl: '../message-modal.css',
  host: { class: 'kn-form-card', '[class.hurried]': '!isReady()' },
})
export class ConfirmModal extends Modal<ConfirmModalData, boolean> {
  /** What was meant for the screen below, as the second of two quick taps, answers nothing. */
  protected readonly isReady = signal(!this.data.isDestructive);

  constructor() {
    super();
    const timer = setTimeout(() => this.isReady.set(true), haste);
    inject(DestroyRef).onDestroy(() => clearTimeout(timer));
    effect(() => this.data.isSettled?.() && untracked(() => this.runtime.close(true)));
  }

  /** A key that is still held down answers nothing either. */
  protected takeOnce(event: KeyboardEvent): void {
    if (event.repeat) event.preventDefault();
  }

  /** The focus is here as soon as the question opens. */
  protected confirm(): void {
    if (this.isReady()) this.runtime.close(true);
  }
}
