/*
 * Drives the input in a browser page through typing, picking a suggestion, a value bound from
 * outside and clearing.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { page, userEvent } from 'vitest/browser';
import { openInput } from '../testing/open-input';
import { AddressAutocomplete } from './address-autocomplete';

it('holds what is typed, and tells which suggestion is picked', async () => {
  TestBed.configureTestingModule({ providers: [provideTranslateService()] });
  const { input, reported, bind } = await openInput(AddressAutocomplete, { label: 'Street', debounce: 20 });
  const [searches, picked]: unknown[][] = [[], []];
  input.searchChange.subscribe((text) => searches.push(text));
  input.selected.subscribe((option) => picked.push(option));
  const field = page.getByLabelText('Street').first();
  await userEvent.type(field, 'Ha');
  expect(reported).toEqual(['H', 'Ha']);
  // The search follows the typing only after the debounce of 20, so the latest one is polled for.
  await expect.poll(() => searches.at(-1)).toBe('Ha');
  bind({ options: ['Harbour Street'] });
  await page.getByRole('option').click();
  // A pick is only announced: the typed 'Ha' stays the value.
  expect([picked, input.value]).toEqual([['Harbour Street'], 'Ha']);
  bind({ value: 'North Quay' });
  await expect.element(field).toHaveValue('North Quay');
  await userEvent.clear(field);
  // One entry after 'H' and 'Ha' shows that neither the pick nor the bound 'North Quay' was
  // reported as a change.
  expect(reported.slice(2)).toEqual(['']);
});
