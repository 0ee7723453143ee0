import { Component } from '@angular/core';
import { CloseButton } from '../close-button/close-button';
import { Modal } from '../modal';

export interface ModalOption {
  identifier: string;
  name: string;
}

export interface OptionsModalData {
  label: string;
  options: ModalOption[];
}

/** Lets the user pick one of a few, such as the form for a new record; closes with it. */
@Component({
  selector: 'kn-options-modal',
  imports: [CloseButton],
  template: `
    <header class="kn-app-bar">
      <kn-close-button />
      <h2>{{ data.label }}</h2>
    </header>
    <div class="kn-list kn-scrolls">
      @for (option of data.options; track option) {
        <button type="button" (click)="runtime.close(option)">{{ option.name }}</button>
      }
    </div>
  `,
  // As high as the list.
  host: { class: 'kn-form-card', style: '--kn-modal-height: auto' },
})
export class OptionsModal extends Modal<OptionsModalData, ModalOption> {
  constructor() {
    super();
    if (!this.data.options.length) this.runtime.close();
  }
}
