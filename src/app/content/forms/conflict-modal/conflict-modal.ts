import { Component } from '@angular/core';
import { ShellTK } from '@app/core/dictionaries/shell';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { Modal } from '@library/kit/modal/modal';
import { TranslatePipe } from '@ngx-translate/core';

/** Close leaves everything as it is, Discard takes what the platform has, Save keeps the user's own on the device. */
export type ConflictAnswer = 'Close' | 'Discard' | 'Save';

export interface ConflictModalData {
  /** It is the user's own answers that are in the way: they wait on the device. */
  isWaiting?: boolean;
}

/** Tells that a record was changed elsewhere while the user worked on it. */
@Component({
  selector: 'kh-conflict-modal',
  imports: [TranslatePipe],
  template: `
    <header class="kn-app-bar flat">
      <h3>{{ shellTK.ConflictModalTitle | translate }}</h3>
    </header>
    <p dialogMessage [innerHTML]="message | translate"></p>
    <footer>
      <button type="button" class="kn-button tertiary" (click)="runtime.close('Close')">
        {{ sharedTK.ActionClose | translate }}
      </button>
      <button type="button" class="kn-button secondary error" (click)="runtime.close('Discard')">
        {{ shellTK.ConflictModalActionDiscard | translate }}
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
  protected readonly message = this.data.isWaiting
    ? ShellTK.ConflictModalWaitingMessage
    : ShellTK.ConflictModalMessage;
}
