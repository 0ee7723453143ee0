/*
 * Renders a `Nav` with one entry for each state of interest, clicks every row and compares which
 * labels were emitted and which rows carry an icon.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { page } from 'vitest/browser';
import { Nav, NavItem } from './nav';

/**
 * An ordinary entry that can be reached. The flags are spread last, so each entry names only what
 * differs.
 */
const item = (label: string, flags: Partial<NavItem> = {}): NavItem => ({
  label,
  parentCount: 0,
  isRegistered: true,
  isActive: false,
  isDisabled: false,
  isAccented: false,
  hasError: false,
  hasSuccess: false,
  isHeading: false,
  ...flags,
});

@Component({
  selector: 'kn-test-host',
  imports: [Nav],
  template: `<kn-nav [navItems]="items" (selected)="chosen.push($event.label)" />`,
})
class TestHost {
  readonly items = [
    item('Site'),
    item('Gone', { isRegistered: false }),
    item('Steps', { isHeading: true }),
    item('Later', { isDisabled: true }),
    item('Done', { hasSuccess: true }),
    item('Broken', { hasSuccess: true, hasError: true }),
  ];
  readonly chosen: string[] = [];
}

it('lists what is on the form, and leads to what can be reached', async () => {
  TestBed.configureTestingModule({ providers: [provideTranslateService()] });
  const { componentInstance: host } = TestBed.createComponent(TestHost);
  // This click waits until the list is drawn, whereas `elements()` below takes what is there at
  // once. It is also why 'Site' appears twice in the result.
  await page.getByText('Site').click();
  // 'Gone' has no row, and `click()` does nothing on the disabled buttons of 'Steps' and 'Later',
  // so neither is emitted.
  for (const row of page.getByRole('button').elements()) (row as HTMLElement).click();
  expect(host.chosen).toEqual(['Site', 'Site', 'Done', 'Broken']);
  const marked = page
    .getByRole('button')
    .elements()
    .filter((row) => row.querySelector('kn-icon'));
  expect(marked.map((row) => [row.textContent.trim(), row.getAttribute('title')])).toEqual([
    ['Done', null],
    ['Broken', SharedTermsTK.Error],
  ]);
});
