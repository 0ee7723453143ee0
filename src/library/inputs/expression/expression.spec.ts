/*
 * Tests the expression field by typing into it and pressing its mode button. A text is reported
 * after a pause, or at once when the mode changes or the field is left. A wrong expression stays
 * the value while its message shows, and text, mode, error and disabled state follow the control.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { page, userEvent } from 'vitest/browser';
import { KnControl } from '@library/controls/kn-control';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { openInput } from '../testing/open-input';
import { Expression } from './expression';

const field = page.getByRole('textbox');
const toggle = page.getByRole('button').first();
const complaint = page.getByText(CommonTK.ExpressionInvalidErrorMessage);

function open(inputs = {}) {
  TestBed.configureTestingModule({ providers: [provideTranslateService()] });
  return openInput(Expression, { label: 'Limit', ...inputs });
}

it('reports what was typed once the typing pauses, and nothing for an empty text', async () => {
  const { reported } = await open({ debounce: 50 });
  await field.fill('a');
  expect(reported).toEqual([]);
  await expect.poll(() => reported).toEqual([{ value: 'a', isExpression: false }]);
  await field.fill('');
  await expect.poll(() => reported.length).toBe(2);
  expect(reported[1]).toBeUndefined();
});

it.each([
  ['the other mode is chosen', () => toggle.click(), true],
  ['the field is left', () => userEvent.tab(), false],
])('takes what has just been typed when %s', async (_, act, isExpression) => {
  // The check comes right after the act, long before 5 seconds are over, so the pause can't be
  // what reported the text.
  const { reported } = await open({ debounce: 5000 });
  await field.fill('1 + 2');
  await act();
  expect(reported.at(-1)).toEqual({ value: '1 + 2', isExpression });
});

it('complains about a wrong expression as long as it is one', async () => {
  // Without a label the name of the mode labels the field, which lets the test see the mode
  // change.
  const { input } = await open({ label: undefined });
  await field.fill('1 +');
  await userEvent.tab();
  await expect.element(page.getByLabelText(CommonTK.ValueLabel)).toBeVisible();
  // “1 +” is fine as a text, so the change of mode alone brings the message.
  await toggle.click();
  await expect.element(complaint).toBeVisible();
  await expect.element(page.getByLabelText(CommonTK.ExpressionLabel)).toBeVisible();
  expect(input.value).toEqual({ value: '1 +', isExpression: true });
  await field.fill('1 + 2');
  await expect.element(complaint).not.toBeInTheDocument();
  await field.fill('');
  // An empty text is no expression, but it is a valid text, as the next change of mode shows.
  await expect.element(complaint).toBeVisible();
  await toggle.click();
  await expect.element(complaint).not.toBeInTheDocument();
});

it('follows its control, in text and mode', async () => {
  // Refuses every value; the message shows once leaving the field has marked the control as
  // touched.
  const control = new KnControl(() => ({ message: 'Too high' }));
  await open({ control });
  control.setValue({ value: 'a + b', isExpression: true });
  await expect.element(field).toHaveValue('a + b');
  await expect.element(toggle).toHaveTextContent(CommonTK.ExpressionLabel);
  await field.click();
  await userEvent.tab();
  await expect.element(page.getByText('Too high')).toBeVisible();
  control.disable();
  await expect.element(field).toBeDisabled();
  await expect.element(toggle).toBeDisabled();
});
