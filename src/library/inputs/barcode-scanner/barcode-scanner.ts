/*
 * Draws a button that opens a modal, waits until it closes and emits the text it closed with. The
 * modal is the one an injected provider names, or else the form for typing.
 */
import { Component, booleanAttribute, inject, input, output } from '@angular/core';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { Icon } from '@library/kit/icon/icon';
import { ModalService } from '@library/kit/modal/modal.service';
import { TranslatePipe } from '@ngx-translate/core';
import { BarcodeScannerModalProvider } from './barcode-scanner-modal-provider';
import { BarcodeScannerModalText } from './barcode-scanner-modal-text';

/** A button that brings the text of a barcode. */
@Component({
  selector: 'kn-barcode-scanner',
  imports: [Icon, TranslatePipe],
  template: `
    <button
      type="button"
      class="kn-action"
      [title]="keys.ScanBarcodeLabel | translate"
      [disabled]="disabled()"
      (click)="scan()"
    >
      <kn-icon name="barcode" />
    </button>
  `,
})
export class BarcodeScanner {
  readonly disabled = input(false, { transform: booleanAttribute });
  readonly valueChange = output<string>();

  private readonly modals = inject(ModalService);
  private readonly getModal = inject(BarcodeScannerModalProvider, { optional: true });
  protected readonly keys = CommonTK;

  protected async scan(): Promise<void> {
    // The provider is asked at each press, so its answer may differ from one press to the next.
    const text = await this.modals.openFit(this.getModal?.() ?? BarcodeScannerModalText);
    // Null from a cancelled modal and the empty text of an untouched field both stop here. The
    // text "0" is not empty and goes through.
    if (text) this.valueChange.emit(text);
  }
}
