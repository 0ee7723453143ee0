import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { page, userEvent } from 'vitest/browser';
import { ModalContainer } from './modal-container/modal-container';
import { ModalService } from './modal.service';

it('lets no key answer what opens while somebody is typing, and gives the field back', async () => {
  TestBed.configureTestingModule({ providers: [provideTranslateService()] });
  TestBed.createComponent(ModalContainer);
  const modals = TestBed.inject(ModalService);
  const field = document.body.appendChild(document.createElement('textarea'));
  field.focus();
  for (const open of [() => modals.openConfirm(), () => modals.openAlert()]) {
    await userEvent.keyboard('Two ');
    void open();
    const dialog = page.getByRole('dialog');
    await expect.element(dialog).toHaveFocus();
    await userEvent.keyboard('planks {Tab} {Enter}{Escape}');
    await expect.element(dialog).toHaveFocus();
    // Whoever has looked up can dismiss it.
    const dismiss = () => userEvent.keyboard('{Escape}').then(() => modals.stack().length);
    await expect.poll(dismiss, { interval: 1000 }).toBe(0);
    await expect.element(field).toHaveFocus();
  }
  expect(field.value).toBe('Two Two ');
  field.remove();
});
