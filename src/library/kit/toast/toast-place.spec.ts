/*
 * Measures in a real browser where messages stand in relation to what can be pressed or scrolled
 * near the lower edge of the window. Small host components draw the screens, and the tests add
 * messages through the service. Those with a duration must rise above the targets or let presses
 * through; those that stay make the page end above them. Places are found by timers and observers
 * after rendering, so most positions are polled instead of read once.
 */
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { page, userEvent } from 'vitest/browser';
import { Drawer } from '../drawer/drawer';
import { ListBoxTrigger } from '../list-box/list-box-trigger';
import { ModalService } from '../modal/modal.service';
import { ModalContainer } from '../modal/modal-container/modal-container';
import { Panel } from '../panel/panel';
import { ToastContainer } from './toast-container';
import { ToastService } from './toast.service';

/** What stands at the lower edge of some screen, and what scrolls behind it. */
@Component({
  selector: 'kn-lower-edge',
  imports: [ToastContainer],
  template: `
    <div
      class="kn-scrolls"
      style="position: fixed; inset: var(--kn-window); padding-bottom: var(--kn-toasts, 0px)"
    >
      @for (row of rows; track row) {
        <p>
          <button type="button">Row {{ row }}</button>
        </p>
      }
      <footer class="kn-docked" style="display: flex; justify-content: space-between">
        <button type="button">Cancel</button><button type="button">Save</button>
      </footer>
    </div>
    <div style="position: fixed; inset: var(--kn-window); top: auto">
      <button
        type="button"
        style="position: absolute; right: 20px; bottom: calc(60px + var(--kn-toasts, 0px))"
      >
        Add
      </button>
    </div>
    <kn-toast-container />
  `,
})
class LowerEdge {
  /**
   * Enough rows to overflow the window, so that the last one has to be scrolled to.
   */
  readonly rows = Array.from({ length: 40 }, (_, index) => index + 1);
}

/** A form at whose lower edge a field opens its list. */
@Component({
  selector: 'kn-long-form',
  imports: [Drawer, ListBoxTrigger, ModalContainer, Panel, ToastContainer],
  template: `
    <div style="position: fixed; inset: 0">
      <kn-panel>
        <div style="height: 900px"></div>
        <input aria-label="Town" listBox [options]="towns" />
        <div style="height: 900px"></div>
      </kn-panel>
    </div>
    <kn-drawer [open]="true">
      <kn-panel><div class="filters" style="height: 900px"></div></kn-panel>
    </kn-drawer>
    <kn-modal-container />
    <kn-toast-container />
  `,
})
class LongForm {
  readonly towns = ['Aberdeen', 'Bergen', 'Brighton', 'Porto'];
}

/** Two lists side by side: messages stand over the right one. */
@Component({
  selector: 'kn-two-lists',
  imports: [ListBoxTrigger, ModalContainer, Panel, ToastContainer],
  template: `
    <div class="left" style="position: fixed; inset: 0 50% 0 0">
      <kn-panel><input aria-label="Row" listBox style="margin-top: 40vh" [options]="rows" /></kn-panel>
    </div>
    <div class="right" style="position: fixed; inset: 0 0 0 50%"><kn-panel /></div>
    <kn-modal-container />
    <kn-toast-container />
  `,
})
class TwoLists {
  /**
   * A list of this length reaches below the upper edge of the message if nothing stops it, which
   * the test of the two lists relies on.
   */
  readonly rows = Array.from({ length: 40 }, (_, index) => `Row ${index + 1}`);
}

/** The page below a drawer has a button at the lower edge, too. */
@Component({
  selector: 'kn-settings-drawer',
  imports: [Drawer, ToastContainer],
  template: `
    <button type="button" style="position: fixed; inset: auto 0 0">Save</button>
    <kn-drawer [open]="isOpen()">
      <button type="button" style="flex: 1" [hidden]="!isFull()">Refresh</button>
      <button type="button" style="margin-top: auto; min-height: 60px">Logout</button>
    </kn-drawer>
    <kn-toast-container />
  `,
})
class SettingsDrawer {
  readonly isOpen = signal(false);
  /**
   * Shows a button that fills the rest of the drawer, so that a message finds no free place above
   * the last one.
   */
  readonly isFull = signal(false);
}

/**
 * Asks what a press at the centre would hit. The element itself must be on top there: a message
 * over it makes this false, and so would a child element.
 */
const isInReach = (button: Element) => {
  const { left, top, width, height } = button.getBoundingClientRect();
  return document.elementFromPoint(left + width / 2, top + height / 2) === button;
};
/**
 * Exact, because a name would otherwise also match as part of a longer one, as "Row 4" does in
 * "Row 40".
 */
const find = (name: string) => page.getByRole('button', { name, exact: true }).element();

it.each([
  [390, 700, 0],
  [390, 700, 48],
  [1280, 800, 0],
])(
  "messages leave in reach whatever stands still, at %i × %i px, %i of them under the phone's own buttons",
  async (width, height, covered) => {
    await page.viewport(width, height);
    const { style } = document.documentElement;
    // Set by hand to imitate a phone whose own buttons cover the page. It sits on the root
    // element, which the tests share, and so has to be removed afterwards.
    style.setProperty('--kn-safe-bottom', `${covered}px`);
    onTestFinished(() => void style.removeProperty('--kn-safe-bottom'));
    TestBed.configureTestingModule({ providers: [provideTranslateService()] });
    TestBed.createComponent(LowerEdge);
    const toasts = TestBed.inject(ToastService);
    const names = ['Cancel', 'Save', 'Add'];
    // A minute is longer than the test takes, yet the message still counts as one that goes by
    // itself.
    toasts.success('Saved', { duration: 60_000 });
    const saved = page.getByText('Saved');
    await expect.element(saved).toBeVisible();
    // No translations are provided, so the pipe yields the key itself.
    await expect.element(page.getByRole('status')).toHaveTextContent(`${CommonTK.FeedbackSuccess}: Saved`);
    // The message has to clear the highest of the three buttons, whichever that is at this size.
    const top = Math.min(...names.map((name) => find(name).getBoundingClientRect().top));
    await expect.poll(() => saved.element().getBoundingClientRect().bottom).toBeLessThan(top);

    // Errors stay, so from here on the page makes room through `--kn-toasts` and the buttons move
    // up. They are therefore looked up and measured anew in each poll.
    toasts.error('Refused');
    toasts.error('Refused once more, and for a reason that takes two lines on most of the phones');
    await expect.element(page.getByText('Refused', { exact: true })).toBeVisible();
    for (const name of names) await expect.poll(() => isInReach(find(name))).toBe(true);
    const last = find('Row 40');
    // The nearest `div` is the scrolling box. The distance is more than it has, so it stops at its
    // end, where the last row must be free of both the docked buttons and the messages.
    last.closest('div')!.scrollTo(0, 10_000);
    await expect.poll(() => isInReach(last)).toBe(true);
  },
);

it('messages that stay leave more than half of a turned phone to the page, with the newest in sight', async () => {
  await page.viewport(844, 390);
  TestBed.configureTestingModule({ providers: [provideTranslateService()] });
  TestBed.createComponent(LowerEdge);
  const toasts = TestBed.inject(ToastService);
  const names = ['First', 'Second', 'Third', 'Fourth'];
  for (const name of names) toasts.error(name);
  const box = (name: string) => page.getByText(name).element().closest('.toast')!.getBoundingClientRect();
  await expect.element(page.getByText('Fourth')).toBeVisible();
  // The docked footer closes the page, so the lower edge of its button stands for the end of what
  // the messages leave.
  const endOfPage = () => find('Save').getBoundingClientRect().bottom;
  await expect.poll(() => box('Fourth').top - endOfPage()).toBeGreaterThan(0);
  // Of 390 px the page must keep more than 234.
  expect(endOfPage()).toBeGreaterThan(390 * 0.6);
  expect(box('Fourth').bottom).toBeLessThan(390);
  // The oldest message may be out of sight, but scrolling must bring it back, so it isn't cut off
  // for good.
  page.getByText('First').element().scrollIntoView();
  expect(isInReach(page.getByText('First').element())).toBe(true);
});

it('only what a message that stays touches ends above it', async () => {
  await page.viewport(1280, 600);
  TestBed.configureTestingModule({ providers: [provideTranslateService()] });
  TestBed.createComponent(TwoLists);
  TestBed.inject(ToastService).error('Refused');
  const message = page.getByText('Refused');
  await expect.element(message).toBeVisible();
  const edge = () => message.element().closest('.toast')!.getBoundingClientRect().top;
  // The room is the lower padding of the scrolling box inside the given half.
  const roomIn = (list: string) =>
    parseFloat(getComputedStyle(document.querySelector(`${list} .kn-scrolls`)!).paddingBottom);
  // The window is 600 px high, so this is the height from the upper edge of the message down to
  // the window's end. A padding that is larger lets the content end above the message.
  await expect.poll(() => roomIn('.right')).toBeGreaterThan(600 - edge());
  // The message touches only the right half, and the left one must lose nothing.
  expect(roomIn('.left')).toBe(0);

  document.querySelector('input')!.focus();
  await userEvent.keyboard('{ArrowDown}');
  const bottomOf = (selector: string) => document.querySelector(selector)!.getBoundingClientRect().bottom;
  // The list of the left field opens beside the message and may therefore reach further down than
  // the message's upper edge.
  await expect.poll(() => bottomOf('.popup.placed')).toBeGreaterThan(edge());
  await userEvent.keyboard('{Escape}');

  // Not awaited, since the test goes on while the dialog is open.
  void TestBed.inject(ModalService).openAlert({ title: 'Lists', message: 'Both are read.' });
  await expect.element(page.getByRole('dialog')).toBeVisible();
  const dialog = () => document.querySelector('[role=dialog] > *')!.getBoundingClientRect();
  // In a window of 600 px a centred box has a top and a bottom that add up to 600, such as 200 and
  // 400. Less than 3 allows it to be up to 1.5 px off, so the room for the message must not push
  // the dialog upwards.
  await expect.poll(() => Math.abs(dialog().top + dialog().bottom - 600)).toBeLessThan(3);
});

it('a message gives way to the last button of a drawer that opens beneath it', async () => {
  await page.viewport(390, 700);
  TestBed.configureTestingModule({ providers: [provideTranslateService()] });
  const fixture = TestBed.createComponent(SettingsDrawer);
  TestBed.inject(ToastService).success('Saved', { duration: 60_000 });
  const saved = page.getByText('Saved');
  await expect.element(saved).toBeVisible();
  // Opened only after the message is in sight, so the message has to notice the drawer and move;
  // it isn't merely placed well from the start.
  fixture.componentInstance.isOpen.set(true);
  const logout = page.getByRole('button', { name: 'Logout' });
  await expect.element(logout).toBeVisible();
  // The free height between the message and the button below it, negative while they overlap.
  // `ToastPlace` aims at a gap of 8 px.
  const room = () =>
    logout.element().getBoundingClientRect().top -
    saved.element().closest('.toast')!.getBoundingClientRect().bottom;
  await expect.poll(room).toBeGreaterThan(0);
  // No further than it must.
  expect(room()).toBeLessThan(20);

  // No place is left: who presses the message doesn't press what it hides.
  fixture.componentInstance.isFull.set(true);
  // With the drawer full, the message stays over a button. It must then catch the press itself,
  // although messages of this kind otherwise let presses through.
  const text = saved.element();
  const target = () => {
    const { left, top } = text.getBoundingClientRect();
    return document.elementFromPoint(left + 5, top + 5);
  };
  await expect.poll(target).toBe(text);
});

it('what goes by itself lets taps through, and what stays hides nothing that is pressed by mistake', async () => {
  TestBed.configureTestingModule({ providers: [provideTranslateService()] });
  TestBed.createComponent(LowerEdge);
  const toasts = TestBed.inject(ToastService);
  // Looks just inside the corner of the text for what a press would hit, and gives null if that
  // lies outside the toasts, in the page behind them.
  const target = (message: string) => {
    const { left, top } = page.getByText(message).element().getBoundingClientRect();
    return document.elementFromPoint(left + 5, top + 5)!.closest('kn-toast-container');
  };
  toasts.success('Saved', { duration: 60_000 });
  await expect.element(page.getByText('Saved')).toBeVisible();
  // The message can be seen here, yet the press goes to the page.
  expect(target('Saved')).toBeNull();
  toasts.error('Refused');
  await expect.element(page.getByText('Refused')).toBeVisible();
  expect(target('Refused')).not.toBeNull();
});

it('a field that gets the focus, its list, and what a drawer scrolls end above a message that stays', async () => {
  await page.viewport(390, 700);
  TestBed.configureTestingModule({ providers: [provideTranslateService()] });
  TestBed.createComponent(LongForm);
  TestBed.inject(ToastService).error('Refused');
  const message = page.getByText('Refused');
  await expect.element(message).toBeVisible();
  const edge = () => message.element().closest('.toast')!.getBoundingClientRect().top;
  const endOf = (element: Element) => element.getBoundingClientRect().bottom;
  const filters = document.querySelector('.filters')!;
  // Scrolls to the end again in each poll, because the room below the filters appears only after
  // the message is placed and moves that end.
  const roomBelowFilters = () => {
    filters.parentElement!.scrollTo(0, 10_000);
    return Math.abs(endOf(filters) - edge());
  };
  // Close to the message from either side: neither hidden behind it nor far above it.
  await expect.poll(roomBelowFilters).toBeLessThan(20);

  // The field lies 900 px down in a window of 700, so the focus has to scroll it into view, and
  // far enough to clear the message.
  document.querySelector('input')!.focus();
  await userEvent.keyboard('{ArrowDown}');
  await expect.element(page.getByRole('option', { name: 'Porto' })).toBeVisible();
  // Both the field and its open list must end above the message.
  for (const element of [document.querySelector('input')!, document.querySelector('.popup')!]) {
    await expect.poll(() => endOf(element)).toBeLessThan(edge());
  }
});
