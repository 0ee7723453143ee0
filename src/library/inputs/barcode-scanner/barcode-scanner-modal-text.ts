/*
 * Shows a one-field form in a modal and closes it with what the field holds. The confirm button
 * and Enter in the field both hand over the control's value, while the cancel button closes
 * without one. The text goes out as it stands, with its blanks and possibly empty, so whoever
 * opens the modal decides what counts as a code.
 */
import { Component } from '@angular/core';
import { KnControl } from '@library/controls/kn-control';
import { Autofocus } from '@library/kit/autofocus/autofocus';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { isComposing } from '@library/foundation/keyboard-key';
import { CloseButton } from '@library/kit/modal/close-button/close-button';
import { Modal } from '@library/kit/modal/modal';
import { TranslatePipe } from '@ngx-translate/core';
import { Text } from '../text/text';

/** Takes a barcode that is typed or pasted, or that a hand scanner types. */
@Component({
  selector: 'kn-barcode-scanner-modal-text',
  imports: [Autofocus, CloseButton, Text, TranslatePipe],
  template: `
    <header class="kn-app-bar">
      <kn-close-button />
      <h2>{{ common.ScanBarcodeLabel | translate }}</h2>
    </header>
    <kn-text knAutofocus label="Barcode" [control]="barcode" />
    <footer>
      <button type="button" class="kn-button tertiary" (click)="runtime.close()">
        {{ terms.ActionCancel | translate }}
      </button>
      <button type="button" class="kn-button" (click)="runtime.close(barcode.value)">
        {{ terms.ActionConfirm | translate }}
      </button>
    </footer>
  `,
  styles: `
    kn-text {
      padding: 1.25rem 1rem 2rem;
    }

    footer {
      display: flex;
      justify-content: space-between;
      gap: 0.5rem;
      padding: 0.5rem 1rem 1rem;
    }
  `,
  host: { class: 'kn-form-card', '(keydown.enter)': 'confirm($event)' },
})
export class BarcodeScannerModalText extends Modal<void, string | null> {
  protected readonly common = CommonTK;
  protected readonly terms = SharedTermsTK;
  protected readonly barcode = new KnControl<string>();

  /** Hand scanners end a code with this key. */
  protected confirm(event: Event): void {
    // The listener sits on the host, so Enter on a button bubbles up to it too. The test of the
    // target leaves that press to the button, or Enter on the cancel button would hand over the
    // code. While a word is being composed, Enter only accepts the word.
    if (event.target instanceof HTMLInputElement && !isComposing(event))
      this.runtime.close(this.barcode.value);
  }
}
