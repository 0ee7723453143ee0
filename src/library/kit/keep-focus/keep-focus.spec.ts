/*
 * Drives small hosts by real key presses and checks where the focus lands after its element was
 * deleted, hidden or disabled. The hosts call keepFocus in their constructors, which records the
 * way from the focused element up to the host. Each change then renders, and the focus is restored
 * in a timeout, so the tests poll for the result or wait a little before they check that nothing
 * moved.
 */
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { page, userEvent } from 'vitest/browser';
import { keepFocus } from './keep-focus';

@Component({
  selector: 'kn-test-host',
  template: `
    <button type="button">Before</button>
    <div [hidden]="!isSelecting()">
      <button type="button" (click)="isSelecting.set(false)">Delete selected</button>
    </div>
    <ul>
      @for (row of rows(); track row) {
        <li>
          {{ row }} <button type="button" (click)="remove(row)">Delete {{ row }}</button>
        </li>
      }
    </ul>
    <button type="button" [disabled]="isSending()" (click)="isSending.set(true)">Send</button>
  `,
})
class TestHost {
  readonly rows = signal(['Hook', 'Rope', 'Sling']);
  readonly isSending = signal(false);
  readonly isSelecting = signal(true);

  constructor() {
    keepFocus();
  }

  remove(row: string): void {
    this.rows.update((rows) => rows.filter((other) => other !== row));
  }
}

const button = (name: string) => page.getByRole('button', { name });

// Rope is row 1 of the list. Once it is gone, Sling has moved to index 1 and takes the focus. When
// Sling goes too, index 1 is empty and the last row left, Hook, takes it.
it('stays near what is deleted', async () => {
  TestBed.createComponent(TestHost);
  await expect.element(button('Delete Rope')).toBeVisible();
  (button('Delete Rope').element() as HTMLElement).focus();
  await userEvent.keyboard('{Enter}');
  await expect.element(button('Delete Sling')).toHaveFocus();
  await userEvent.keyboard('{Enter}');
  await expect.element(button('Delete Hook')).toHaveFocus();
});

// The hidden block is still in the document but offers no tab stop, so the search climbs to the
// host and takes its first one.
it('goes on beside what is hidden', async () => {
  TestBed.createComponent(TestHost);
  const selected = button('Delete selected');
  await expect.element(selected).toBeVisible();
  (selected.element() as HTMLElement).focus();
  await userEvent.keyboard('{Enter}');
  await expect.element(button('Before')).toHaveFocus();
});

it('leaves a field that gave it up', async () => {
  const { componentInstance: host } = TestBed.createComponent(TestHost);
  const before = button('Before');
  await expect.element(before).toBeVisible();
  (before.element() as HTMLElement).focus();
  // The button could have kept the focus, so losing it counts as giving it up, and the render that
  // follows must not bring it back.
  (before.element() as HTMLElement).blur();
  host.isSending.set(true);
  await expect.element(button('Send')).toBeDisabled();
  // Restoring runs in a timeout: checked at once, the body would have the focus even if a restore
  // were still to come.
  await new Promise((resolve) => setTimeout(resolve, 50));
  expect(document.activeElement).toBe(document.body);
});

it('comes back to a button that rested while it worked, unless the user has turned elsewhere', async () => {
  const { componentInstance: host } = TestBed.createComponent(TestHost);
  const send = button('Send');
  (send.element() as HTMLElement).focus();
  await userEvent.keyboard('{Enter}');
  // The disabled button loses the focus only when the browser gets to it, so this has to be waited
  // for.
  await expect.poll(() => document.activeElement).toBe(document.body);
  host.isSending.set(false);
  await expect.element(send).toHaveFocus();
  await userEvent.keyboard('{Enter}');
  // The press near the corner misses the row's own button. It makes keepFocus forget the sending
  // button, which therefore stays without focus when it is enabled again.
  await page
    .getByText('Hook', { exact: false })
    .first()
    .click({ position: { x: 2, y: 2 } });
  host.isSending.set(false);
  await expect.element(send).toBeEnabled();
  await expect.element(send).not.toHaveFocus();
});

@Component({
  selector: 'kn-searched-list',
  template: `
    <input aria-label="Search" />
    @if (isShown()) {
      <button type="button">Row</button>
    }
  `,
})
class SearchedList {
  readonly isShown = signal(true);

  constructor() {
    keepFocus();
  }
}

// With the row button gone, the nearest place is the search field. It takes the focus only where
// there is a mouse, since focusing it on a phone would bring up the keyboard.
it.each([
  ['goes on in a text field', true, 'INPUT'],
  ['opens no keyboard on a phone', false, 'BODY'],
])('%s where what had the focus is gone', async (_, hasMouse, expected) => {
  vi.spyOn(window, 'matchMedia').mockReturnValue({ matches: hasMouse } as MediaQueryList);
  // Later tests need the real matchMedia again.
  onTestFinished(() => void vi.restoreAllMocks());
  const { componentInstance: list } = TestBed.createComponent(SearchedList);
  await expect.element(button('Row')).toBeVisible();
  (button('Row').element() as HTMLElement).focus();
  list.isShown.set(false);
  await expect.element(button('Row')).not.toBeInTheDocument();
  await new Promise((resolve) => setTimeout(resolve, 50));
  expect(document.activeElement?.tagName).toBe(expected);
});
