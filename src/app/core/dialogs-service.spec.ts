/*
 * Checks that the question about unsaved changes counts as settled once nothing is edited any
 * more.
 */
import { TestBed } from '@angular/core/testing';
import { ModalService } from '@library/kit/modal/modal.service';
import { DialogsService } from './dialogs-service';
import { EditedDataService } from './edited-data/edited-data-service';
import { startCore } from './testing/start-core';

it('asks about a loss no longer than there is something to lose', () => {
  startCore();
  const editedData = TestBed.inject(EditedDataService);
  const ask = vi.spyOn(TestBed.inject(ModalService), 'openConfirm').mockResolvedValue(undefined);
  // Has to come before the question, which carries `isSettled` only if something is edited when it
  // is asked.
  editedData.setEditedStatus({}, true);
  void TestBed.inject(DialogsService).confirmLoss();
  const [question] = ask.mock.calls[0];
  expect(question?.isSettled?.()).toBe(false);
  editedData.clearEdited();
  expect(question?.isSettled?.()).toBe(true);
});
