import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { startCore } from '@app/core/testing/start-core';
import { DataDisplay } from '@library/display/components/data-display';
import { DataDisplayComponentRegistry } from '@library/display/components/data-display-component-registry';
import { ModalContainer } from '@library/kit/modal/modal-container/modal-container';
import { AttachmentsClient } from '@sdk';
import { page } from 'vitest/browser';
import { DataDisplayPdfViewer } from './data-display-pdf-viewer';
import { ShellDataDisplayComponentRegistry } from './shell-data-display-component-registry';

const openRow = vi.fn();

@Component({
  imports: [DataDisplay, ModalContainer],
  template: `
    <kn-data-display [data]="{ label: 'Plan', pdfAttachmentId: 'f1' }" />
    <kn-modal-container />
  `,
  host: { '(click)': 'openRow()' },
})
class Row {
  readonly openRow = openRow;
}

it('opens the document of a record over the page, and not the row around the link', async () => {
  vi.spyOn(console, 'warn').mockReturnValue();
  const getAttachmentUrl = vi.fn(async () => 'https://files.example/f1');
  startCore({
    providers: [
      { provide: AttachmentsClient, useValue: { getAttachmentUrl } },
      { provide: DataDisplayComponentRegistry, useExisting: ShellDataDisplayComponentRegistry },
    ],
  });
  TestBed.createComponent(Row);
  await page.getByRole('link', { name: 'Plan' }).click();
  await expect.element(page.getByRole('dialog', { name: 'Plan' })).toBeVisible();
  expect(getAttachmentUrl).toHaveBeenCalledWith('f1');
  expect(openRow).not.toHaveBeenCalled();
});

it.each([{ label: 'Plan', pdfAttachmentId: 'f1', more: 1 }, { label: 7, pdfAttachmentId: 'f1' }, 'f1'])(
  'leaves %o to others',
  (value) => expect(DataDisplayPdfViewer.isDataAccepted(value)).toBe(false),
);
