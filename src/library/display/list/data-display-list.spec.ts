/*
 * Checks in a real browser how the list turns its input into terms and values, and that its styles
 * break long words. The helper reduces the rendered list to strings such as "dt One", so one
 * comparison covers kind, order and text.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { page } from 'vitest/browser';
import { DataDisplayList } from './data-display-list';

beforeEach(() => TestBed.configureTestingModule({ providers: [provideTranslateService()] }));

async function show(items: unknown) {
  const fixture = TestBed.createComponent(DataDisplayList);
  fixture.componentRef.setInput('items', items);
  await fixture.whenStable();
  const cells: HTMLElement[] = [...fixture.nativeElement.querySelectorAll('dt, dd')];
  return cells.map((cell) => `${cell.localName} ${cell.textContent!.trim()}`);
}

it('makes terms of the keys of a record', async () => {
  expect(await show({ firstName: 'A', _createdAt: 'B' })).toEqual([
    'dt First Name',
    'dd A',
    'dt Created At',
    'dd B',
  ]);
});

it('shows each value of an item, and items without a term or values', async () => {
  const items = [{ term: 'One', data: ['a', 'b'] }, { data: 'c' }, { term: 'None', data: [] }];
  expect(await show(items)).toEqual(['dt One', 'dd a', 'dd b', 'dd c', 'dt None']);
  expect(await show(null)).toEqual([]);
});

it('breaks a word on a phone that would lie over the value', async () => {
  await page.viewport(390, 844);
  const list = document.body.appendChild(document.createElement('kn-data-display-list'));
  onTestFinished(() => list.remove());
  // Rendering the component once puts its unencapsulated styles into the document; the handmade
  // element of the same tag name, which Angular doesn't manage, then takes them on.
  await show(null);
  list.innerHTML = '<dl><dt>Освидетельствованиями</dt><dd>Pier</dd></dl>';
  const term = list.querySelector('dt')!;
  // Text that runs out of its box would make scrollWidth larger than clientWidth.
  expect(term.scrollWidth).toBe(term.clientWidth);
});
