/*
 * Runs the scanner button with a modal container in the browser and collects the codes it emits.
 * No modal is provided, so the form for typing opens. Three rounds type the same code and then
 * cancel, confirm by button or confirm by Enter; a last one confirms an empty field.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { ModalContainer } from '@library/kit/modal/modal-container/modal-container';
import { page, userEvent } from 'vitest/browser';
import { BarcodeScanner } from './barcode-scanner';

@Component({
  selector: 'kn-scanner-page',
  imports: [BarcodeScanner, ModalContainer],
  template: `
    <kn-barcode-scanner (valueChange)="codes.push($event)" />
    <kn-modal-container />
  `,
})
class ScannerPage {
  readonly codes: string[] = [];
}

it('brings the code that is typed or scanned, and none that is given up', async () => {
  TestBed.configureTestingModule({ providers: [provideTranslateService()] });
  const { codes } = TestBed.createComponent(ScannerPage).componentInstance;
  const press = (name: string) => page.getByRole('button', { name, exact: true }).click();
  const field = page.getByLabelText('Barcode');
  // The undefined entry is the round that ends with Enter in the field.
  for (const finish of ['action_cancel', 'action_confirm', undefined]) {
    await press('scan_barcode_label');
    await expect.element(field).toHaveFocus();
    await userEvent.keyboard(' 4006');
    // This Enter belongs to a word being composed and has to leave the modal open, or the next
    // step would find no button or field.
    const confirmation = new KeyboardEvent('keydown', { key: 'Enter', isComposing: true, bubbles: true });
    field.element().dispatchEvent(confirmation);
    if (finish) await press(finish);
    else await userEvent.keyboard('{Enter}');
    await expect.element(field).not.toBeInTheDocument();
  }
  await press('scan_barcode_label');
  await press('action_confirm');
  // Two of the three typed codes arrive, with their leading blank, and the empty one is left out.
  expect(codes).toEqual([' 4006', ' 4006']);
});
