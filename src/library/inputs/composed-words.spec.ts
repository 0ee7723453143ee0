/*
 * Checks that three inputs leave the arrow and Escape keys alone while a word is being composed.
 * The word is sent through the debugging protocol of the browser, since plain typing starts no
 * composition.
 */
import { Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { KnControlValueAccessor } from '@library/controls/kn-control-value-accessor';
import { provideTranslateService } from '@ngx-translate/core';
import type {} from '@vitest/browser-playwright';
import { cdp, userEvent } from 'vitest/browser';
import { Autocomplete } from './autocomplete/autocomplete';
import { KnDate } from './date/date';
import { NumberInput } from './number/number-input';
import { openInput } from './testing/open-input';

/** As an input method does, whose keys choose among the ways to write a word. */
const compose = (text: string) =>
  cdp().send('Input.imeSetComposition', { text, selectionStart: text.length, selectionEnd: text.length });

// Each row names the input, its settings and whether a click opens a popup. For the number input,
// which opens none, the text of the field is the check that counts.
it.each<[Type<KnControlValueAccessor>, Record<string, unknown>, boolean]>([
  [NumberInput, {}, false],
  [KnDate, {}, true],
  [Autocomplete, { options: ['1', '2'] }, true],
])('%o leaves the keys to a word that is being composed', async (type, inputs, opensList) => {
  TestBed.configureTestingModule({ providers: [provideTranslateService()] });
  const { fixture } = await openInput(type, inputs);
  const field = (fixture.nativeElement as HTMLElement).querySelector('input')!;
  const popup = () => document.querySelector('.popup');
  await userEvent.click(field);
  await expect.poll(() => !!popup()).toBe(opensList);
  const opened = popup();
  await compose('1');
  await userEvent.keyboard('{ArrowDown}{Escape}');
  // A composition replaces its own earlier text, so the field ends with 12 and not 112 as long as
  // the keys haven't ended it.
  await compose('12');
  expect(field.value).toBe('12');
  // Compares the element itself: a popup that was closed and opened again would be another one.
  expect(popup()).toBe(opened);
});
