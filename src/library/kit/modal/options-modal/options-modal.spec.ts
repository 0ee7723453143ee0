/*
 * Opens `OptionsModal` through the service and checks what its promise gives: the chosen option,
 * or `undefined` when there is nothing to choose from.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { page } from 'vitest/browser';
import { ModalContainer } from '../modal-container/modal-container';
import { ModalService } from '../modal.service';
import { ModalOption, OptionsModal } from './options-modal';

/**
 * `colour` is no part of `ModalOption`; callers may carry more in an option and get it back.
 */
const options = [
  { identifier: 'inspection', name: 'Inspection', colour: 'red' },
  { identifier: 'incident', name: 'Incident' },
];

function choose(options: ModalOption[]): Promise<ModalOption | undefined> {
  TestBed.configureTestingModule({ providers: [provideTranslateService()] }).createComponent(ModalContainer);
  return TestBed.inject(ModalService).openMedium(OptionsModal, { label: 'Choose Form', options });
}

it('answers with the very option that was chosen', async () => {
  const chosen = choose(options);
  await expect.element(page.getByRole('heading')).toHaveTextContent('Choose Form');
  await page.getByRole('button', { name: 'Inspection' }).click();
  // `toBe` compares identity, so a copy with equal fields would fail.
  expect(await chosen).toBe(options[0]);
});

it('does not ask without options', async () => {
  // Ends without a click, because the modal closes itself in its constructor.
  expect(await choose([])).toBeUndefined();
});
