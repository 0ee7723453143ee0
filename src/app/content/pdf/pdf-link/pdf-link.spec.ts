/*
 * Clicks through a record whose data holds a label and a `pdfAttachmentId`, from the link that the
 * registry's viewer shows to the dialog it opens. The row around the link listens for clicks too,
 * so a click that got past the link would be seen in `openRow`. A table of near misses then checks
 * which data the viewer declines.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { startCore } from '@app/core/testing/start-core';
import { DataDisplay } from '@library/display/components/data-display';
import { DataDisplayComponentRegistry } from '@library/display/components/data-display-component-registry';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { ModalContainer } from '@library/kit/modal/modal-container/modal-container';
import { AttachmentsClient, ErrorType, KnRequestError } from '@sdk';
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

it('opens the document of a record over the page, and not the row around the link, in a dead spot too', async () => {
  vi.spyOn(console, 'warn').mockReturnValue();
  // Every address is refused as if there were no network, so the dialog stays at its error and
  // offers the button for another try.
  const getAttachmentUrl = vi.fn().mockRejectedValue(new KnRequestError('', ErrorType.Connection));
  startCore({
    providers: [
      { provide: AttachmentsClient, useValue: { getAttachmentUrl } },
      { provide: DataDisplayComponentRegistry, useExisting: ShellDataDisplayComponentRegistry },
    ],
  });
  TestBed.createComponent(Row);
  await page.getByRole('link', { name: 'Plan' }).click();
  await expect.element(page.getByRole('dialog', { name: 'Plan' })).toBeVisible();
  expect(openRow).not.toHaveBeenCalled();
  const retry = page.getByRole('button', { name: SharedTermsTK.ActionRetry });
  await retry.click();
  // One call comes from opening the dialog and one from the retry: `findUrl` asks for a fresh
  // address each time.
  await expect.poll(() => getAttachmentUrl.mock.calls).toEqual([['f1'], ['f1']]);
});

// One key too many, a label that is no string, and a bare id.
it.each([{ label: 'Plan', pdfAttachmentId: 'f1', more: 1 }, { label: 7, pdfAttachmentId: 'f1' }, 'f1'])(
  'leaves %o to others',
  (value) => expect(DataDisplayPdfViewer.isDataAccepted(value)).toBe(false),
);
