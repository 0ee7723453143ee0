/*
 * Opens the dialog through the modal service and presses each of its buttons in turn, with HTML
 * content that tries to run a script.
 */
import { TestBed } from '@angular/core/testing';
import { startCore } from '@app/core/testing/start-core';
import { ModalContainer } from '@library/kit/modal/modal-container/modal-container';
import { ModalService } from '@library/kit/modal/modal.service';
import { page } from 'vitest/browser';
import { ConfirmExtendedModal } from './confirm-extended-modal';

it.each([
  ['Go on', true],
  ['action_cancel', false],
  ['action_close', false],
])('answers the button "%s" with %s, and runs no script of its text', async (name, expected) => {
  startCore();
  // The modals are rendered in this container, so it has to exist before one is opened.
  TestBed.createComponent(ModalContainer);
  // The image cannot load, so its handler would set `hacked` if it survived the binding.
  const content = '<b>Another company</b> asks<img src="x" onerror="window.hacked = true">';
  const data = { title: 'Leave?', content, confirmLabel: 'Go on' };
  const answer = TestBed.inject(ModalService).openFit(ConfirmExtendedModal, data);
  await expect.element(page.getByText('Another company')).toBeVisible();
  await page.getByRole('button', { name }).click();
  expect(await answer).toBe(expected);
  expect(window).not.toHaveProperty('hacked');
});
