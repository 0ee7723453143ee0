/*
 * Shows a question with a heading, a long text and two answers, and hands the answer to whoever
 * opened it. The labels are fixed when the dialog is created, from the data or else from the
 * dictionary. Only the confirm button answers true; cancel and the cross both answer false.
 */
import { Component } from '@angular/core';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { Autofocus } from '@library/kit/autofocus/autofocus';
import { Icon } from '@library/kit/icon/icon';
import { MarkdownRenderer } from '@library/kit/markdown/markdown-renderer';
import { Modal } from '@library/kit/modal/modal';

/**
 * With both texts given, `content` wins and `message` is not shown. Angular's `innerHTML` binding
 * strips scripts and event handlers from `content`, so markup that relies on them does nothing.
 */
export interface ConfirmExtendedModalData {
  title: string;
  /** Markdown. */
  message?: string;
  /** HTML, in place of the message. */
  content?: string;
  cancelLabel?: string;
  confirmLabel?: string;
}

/** A question that explains itself at length; closes with true or false. */
@Component({
  selector: 'kh-confirm-extended-modal',
  imports: [Autofocus, Icon, MarkdownRenderer],
  template: `
    <header class="kn-app-bar flat">
      <button type="button" class="kn-action" [title]="closeLabel" (click)="close(false)">
        <kn-icon name="close" />
      </button>
      <h2>{{ data.title }}</h2>
    </header>
    @if (data.content) {
      <section dialogMessage [innerHTML]="data.content"></section>
    } @else {
      <section dialogMessage [markdownRenderer]="data.message"></section>
    }
    <footer>
      <button type="button" class="kn-button small tertiary" (click)="close(false)">{{ cancelLabel }}</button>
      <button type="button" class="kn-button small" knAutofocus (click)="close(true)">
        {{ confirmLabel }}
      </button>
    </footer>
  `,
  styleUrl: '../../../library/kit/modal/message-modal.css',
  host: { class: 'kn-form-card' },
})
export class ConfirmExtendedModal extends Modal<ConfirmExtendedModalData, boolean> {
  private readonly text = injectText();

  protected readonly closeLabel = this.text(SharedTermsTK.ActionClose);
  /**
   * Only a label that is null or undefined gives way to the dictionary. The field `text` has to
   * stay above these lines, as they call it during construction.
   */
  protected readonly cancelLabel = this.data.cancelLabel ?? this.text(SharedTermsTK.ActionCancel);
  protected readonly confirmLabel = this.data.confirmLabel ?? this.text(SharedTermsTK.ActionConfirm);

  close(answer: boolean): void {
    // Settles the promise that the opener got from the modal service.
    this.runtime.close(answer);
  }
}
