import { Component } from '@angular/core';
import { ShellTK } from '@app/core/dictionaries/shell';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { Modal } from '@library/kit/modal/modal';
import { TranslatePipe } from '@ngx-translate/core';

/** Close leaves everything as it is, Discard takes what the platform has, Save keeps the user's own on the device. */
export type ConflictAnswer = 'Close' | 'Discard' | 'Save';

/** With what others have made of the record, with own answers that wait on the device, or with its deletion. */
export type ConflictKind = 'changed' | 'waiting' | 'gone';

export interface ConflictModalData {
  kind: ConflictKind;
}

const messages: Record<ConflictKind, string> = {
  changed: ShellTK.ConflictModalMessage,
  waiting: ShellTK.ConflictModalWaitingMessage,
  gone: ShellTK.ConflictModalGoneMessage,
};

/** Tells that a record was changed elsewhere while the user worked on it. */
@Component({
  selector: 'kh-conflict-modal',
  imports: [TranslatePipe],
  template: `
    <header class="kn-app-bar flat">
      <h3>{{ shellTK.ConflictModalTitle | translate }}</h3>
    </header>
    <p class="kn-scrolls" dialogMessage [innerHTML]="message | translate"></p>
    <footer>
      <button type="button" class="kn-button tertiary" (click)="runtime.close('Close')">
        {{ sharedTK.ActionClose | translate }}
      </button>
      <button type="button" class="kn-button secondary error" (click)="runtime.close('Discard')">
        {{ discardLabel | translate }}
      </button>
      <button type="button" class="kn-button" (click)="runtime.close('Save')">
        {{ shellTK.ConflictModalActionSave | translate }}
      </button>
    </footer>
  `,
  styleUrl: './conflict-modal.css',
  host: { class: 'kn-form-card' },
})
export class ConflictModal extends Modal<ConflictModalData, ConflictAnswer> {
  protected readonly shellTK = ShellTK;
  protected readonly sharedTK = SharedTermsTK;
  protected readonly message = messages[this.data.kind];
  /** There is nothing left to load. */
  protected readonly discardLabel =
    this.data.kind === 'gone' ? ShellTK.ConflictModalActionGiveUp : ShellTK.ConflictModalActionDiscard;
}
