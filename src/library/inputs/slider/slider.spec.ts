/*
 * Tests the slider in a real browser by clicks and arrow keys, comparing what the native field
 * shows with the value that the input holds and reports.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { page, userEvent } from 'vitest/browser';
import { openInput } from '../testing/open-input';
import { Slider } from './slider';

const field = page.getByLabelText('Fill level');

function open(inputs = {}) {
  TestBed.configureTestingModule({ providers: [provideTranslateService()] });
  return openInput(Slider, { label: 'Fill level', ...inputs });
}

it('chooses the number in the middle, where its thumb stands at first', async () => {
  const { input, reported } = await open();
  await field.click();
  expect(input.value).toBe(50);
  // The thumb is at 50 already and the slider is no longer empty, so a second click reports
  // nothing.
  await field.click();
  expect(reported).toEqual([50]);
});

it('chooses by the arrow keys, step by step', async () => {
  const { input, bind } = await open({ min: 100, max: 200, step: 25, value: 150 });
  await expect.element(field).toHaveValue('150');
  field.element().focus();
  await userEvent.keyboard('{ArrowRight}');
  // One step of 25 up from 150.
  expect(input.value).toBe(175);
  bind({ disabled: true });
  await expect.element(field).toBeDisabled();
});

it('leaves a number as it is that lies outside its range', async () => {
  const { input } = await open({ value: 120 });
  // The native field can show no more than its maximum of 100. The value stays 120, since focus
  // and blur choose nothing.
  await expect.element(field).toHaveValue('100');
  field.element().focus();
  await userEvent.tab();
  expect(input.value).toBe(120);
});
