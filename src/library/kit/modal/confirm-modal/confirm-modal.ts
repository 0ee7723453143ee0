import { Component, inject } from '@angular/core';
import { Autofocus } from '../../autofocus/autofocus';
import { MarkdownRenderer } from '../../markdown/markdown-renderer';
import { ModalData } from '../modal-config';
import { ModalRuntime } from '../modal-runtime';

export interface ConfirmModalData {
  title: string;
  /** Markdown. */
  message: string;
  cancelLabel: string;
  confirmLabel: string;
}

@Component({
  selector: 'kn-confirm-modal',
  imports: [Autofocus, MarkdownRenderer],
  template: `
    <header class="kn-app-bar flat">
      <h2>{{ data.title }}</h2>
    </header>
    <section [markdownRenderer]="data.message"></section>
    <footer>
      <button type="button" class="kn-button secondary" (click)="runtime.close(false)">
        {{ data.cancelLabel }}
      </button>
      <button type="button" class="kn-button" knAutofocus (click)="runtime.close(true)">
        {{ data.confirmLabel }}
      </button>
    </footer>
  `,
  styleUrl: '../message-modal.css',
  host: { class: 'kn-form-card' },
})
export class ConfirmModal {
  protected readonly data = inject(ModalData) as ConfirmModalData;
  protected readonly runtime = inject<ModalRuntime<boolean>>(ModalRuntime);
}
