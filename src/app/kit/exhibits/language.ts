/*
 * Opens the language modal in two ways, with a current language or with a guard, and prints what
 * it was closed with.
 */
import { Component, inject, signal } from '@angular/core';
import { ModalService } from '@library/kit/modal/modal.service';
import {
  ChangeLanguageModal,
  ChangeLanguageModalData,
} from '../../core/translations/change-language-modal/change-language-modal';

@Component({
  selector: 'kv-language-exhibit',
  template: `
    <section>
      <h2>Language</h2>
      <button type="button" class="kn-button secondary" (click)="open({ languages, current: 'en' })">
        Change
      </button>
      <button type="button" class="kn-button secondary" (click)="open({ languages, guard: true })">
        Insist
      </button>
    </section>
    <output>{{ result() }}</output>
  `,
  styleUrl: './exhibit.css',
})
export class LanguageExhibit {
  protected readonly languages = ['en', 'it', 'ru', 'pt-BR'];
  protected readonly result = signal('');
  private readonly modals = inject(ModalService);

  /**
   * The guard is handed over twice, in the data for the modal's content and in the options for the
   * service. reload comes after the spread, so it stays false whatever the caller passes. The text
   * changes only once the modal has closed; until then the former result stays.
   */
  protected async open(data: ChangeLanguageModalData): Promise<void> {
    const options = { guard: data.guard };
    const result = await this.modals.openFit(ChangeLanguageModal, { ...data, reload: false }, options);
    this.result.set(`Closed with ${result}`);
  }
}
