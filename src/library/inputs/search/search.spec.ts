/*
 * Drives the search input in a browser and checks what it reports against what its field shows.
 * `open()` renders it with a minimum of three letters and a short debounce, and collects each
 * report in `searches`. Expected reports are polled for; where none may come, the tests wait out
 * the debounce first.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { page, userEvent } from 'vitest/browser';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { openInput } from '../testing/open-input';
import { Search } from './search';

const field = page.getByPlaceholder(CommonTK.SearchInputPlaceholder);
const clear = page.getByRole('button', { name: SharedTermsTK.ActionClear });
/**
 * 60 ms outlast the 20 ms debounce of `open()`, so a report still pending would have come by then.
 */
const pause = () => new Promise((resolve) => setTimeout(resolve, 60));

async function open(inputs = {}) {
  TestBed.configureTestingModule({ providers: [provideTranslateService()] });
  const opened = await openInput(Search, { minSearchLength: '3', debounce: 20, ...inputs });
  const searches: (string | null)[] = [];
  // Subscribed once the input is open: what it emitted before that is not recorded.
  opened.input.searchChange.subscribe((text) => searches.push(text));
  return { ...opened, searches };
}

it('reports what is long enough, and that there is nothing left to search for', async () => {
  const { searches } = await open();
  await field.click();
  await userEvent.keyboard('ab');
  await expect.element(page.getByText(SharedTermsTK.SearchLabelMinSearchLength)).toBeVisible();
  await userEvent.keyboard('c');
  await expect.poll(() => searches).toEqual(['abc']);
  await userEvent.keyboard('{Backspace}');
  // Lets the debounce run out on "ab", which must not be reported; without it the three deletions
  // could merge into one.
  await pause();
  await userEvent.keyboard('{Backspace}{Backspace}');
  await expect.poll(() => searches).toEqual(['abc', null]);
});

it('gives up a text that is too short when it is left', async () => {
  const { searches } = await open({ search: 'abc' });
  await field.fill('ab');
  await userEvent.tab();
  await expect.element(field).toHaveValue('');
  await expect.poll(() => searches).toEqual([null]);
});

it('shows what the page searches for, and never reports it back', async () => {
  const { searches, bind } = await open({ search: 'crane' });
  bind({ search: 'quay' });
  await expect.element(field).toHaveValue('quay');
  await field.click();
  await pause();
  expect(searches).toEqual([]);
  await clear.click();
  await expect.element(field).toHaveFocus();
  expect(searches).toEqual([null]);
});

it('keeps the letters that are typed before the page has taken over what it was told', async () => {
  const { searches, bind, fixture } = await open();
  await field.fill('cran');
  await expect.poll(() => searches).toEqual(['cran']);
  // At once, before the next pause: a command to the browser may take longer.
  const element = field.element() as HTMLInputElement;
  element.value = 'crane';
  element.dispatchEvent(new Event('input', { bubbles: true }));
  // The page answers "cran" while the field already reads "crane"; the late answer must not take
  // the "e" away.
  bind({ search: 'cran' });
  fixture.detectChanges();
  await expect.poll(() => searches).toEqual(['cran', 'crane']);
  await expect.element(field).toHaveValue('crane');
});

it('keeps its text while it is disabled', async () => {
  const { input, searches } = await open({ search: 'crane', disabled: true });
  await expect.element(clear).not.toBeInTheDocument();
  // The button is gone while the input is disabled, so the method is called directly, and must
  // change nothing.
  (input as Search).clear();
  await pause();
  await expect.element(field).toHaveValue('crane');
  expect(searches).toEqual([]);
});
