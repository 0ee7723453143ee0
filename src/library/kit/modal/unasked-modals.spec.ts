/*
 * Checks what happens to keys and taps that were meant for something else when a modal opens
 * unasked. The tests first imitate what the user was just doing, then open a modal and look at
 * whether the dialog itself or its button has the focus, or whether the button can be hit. The
 * clock is frozen before each test, so `AtWork.pause` passes only where a test moves it on.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { AtWork } from '@library/foundation/device/at-work';
import { page, userEvent } from 'vitest/browser';
import { ModalContainer } from './modal-container/modal-container';
import { ModalService } from './modal.service';

let modals: ModalService;

beforeEach(() => {
  // The next key of a loaded machine may come late.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'performance'] });
  TestBed.configureTestingModule({ providers: [provideTranslateService()] });
  TestBed.createComponent(ModalContainer);
  modals = TestBed.inject(ModalService);
  // Vitest runs a function returned from `beforeEach` as the cleanup after the test.
  return () => vi.useRealTimers();
});

it('lets no key answer what opens while somebody is typing, and gives the field back', async () => {
  const field = document.body.appendChild(document.createElement('textarea'));
  field.focus();
  for (const open of [() => modals.openConfirm(), () => modals.openAlert()]) {
    await userEvent.keyboard('Two ');
    void open();
    const dialog = page.getByRole('dialog');
    // The focus is on the dialog and not on a button, so a space or Enter that is still being
    // typed presses nothing.
    await expect.element(dialog).toHaveFocus();
    // All of this arrives while the clock stands still, so even the Escape at the end must not
    // close it.
    await userEvent.keyboard('planks {Tab} {Enter}{Escape}');
    await expect.element(dialog).toHaveFocus();
    // Whoever has looked up can dismiss it.
    vi.advanceTimersByTime(AtWork.pause);
    await userEvent.keyboard('{Escape}');
    expect(modals.stack()).toEqual([]);
    await expect.element(field).toHaveFocus();
  }
  // Each of the two rounds adds 'Two ' before its modal opens; 'planks' reaches neither the field
  // nor a button.
  expect(field.value).toBe('Two Two ');
  field.remove();
});

it('lets no finger press what opens in the place of a question', async () => {
  const field = document.body.appendChild(document.createElement('input'));
  // Stands for a tap that ended just before the alert appears.
  field.dispatchEvent(new MouseEvent('click', { bubbles: true }));
  void modals.openAlert({ confirmLabel: 'Read' });
  const button = page.getByRole('button', { name: 'Read' });
  await expect.element(button).toBeVisible();
  // The button counts as visible from the start, so the test asks what a tap at its middle would
  // hit. That is something else until the pause is over.
  const isUnderFinger = () => {
    const { x, y, width, height } = button.element().getBoundingClientRect();
    return document.elementFromPoint(x + width / 2, y + height / 2) === button.element();
  };
  expect(isUnderFinger()).toBe(false);
  vi.advanceTimersByTime(AtWork.pause);
  expect(isUnderFinger()).toBe(true);
  field.remove();
});

it('gives the next key to what a double click has opened, however late it comes', async () => {
  const button = document.body.appendChild(document.createElement('button'));
  // The second press of a double click has begun but its click is still due when the alert opens.
  // This must not pass for work that the alert interrupts.
  for (const type of ['pointerdown', 'click', 'pointerdown'])
    button.dispatchEvent(new MouseEvent(type, { bubbles: true }));
  void modals.openAlert({ confirmLabel: 'Read' });
  await expect.element(page.getByRole('button', { name: 'Read' })).toHaveFocus();
  button.remove();
});

it('gives the next key to the answer to Escape', async () => {
  // Escape comes last and outweighs the typed 'x': what opens now is taken as its result, so the
  // button gets the focus at once.
  await userEvent.keyboard('x{Escape}');
  void modals.openAlert({ confirmLabel: 'Read' });
  await expect.element(page.getByRole('button', { name: 'Read' })).toHaveFocus();
});

it('gives the next key to what was picked from the list of a search', async () => {
  const field = document.body.appendChild(document.createElement('input'));
  // Marks the list of the field as open, so that Enter picks from it and does not count as typing.
  field.ariaExpanded = 'true';
  field.focus();
  await userEvent.keyboard('west{Enter}');
  void modals.openAlert({ confirmLabel: 'Read' });
  await expect.element(page.getByRole('button', { name: 'Read' })).toHaveFocus();
  field.remove();
});

it('lets whoever goes back from what was typed answer at once', async () => {
  const field = document.body.appendChild(document.createElement('input'));
  field.focus();
  await userEvent.keyboard('Two');
  // Only the event is sent, without a real step in the history. It ends the typing, so Escape
  // works below although the clock has not moved.
  dispatchEvent(new PopStateEvent('popstate'));
  const answer = modals.openConfirm({ confirmLabel: 'Leave' });
  await expect.element(page.getByRole('button', { name: 'Leave' })).toBeVisible();
  await userEvent.keyboard('{Escape}');
  expect(await answer).toBeUndefined();
  field.remove();
});
