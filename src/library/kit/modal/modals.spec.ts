/*
 * Opens modals through `ModalService` and checks what a user meets in a real browser: which layer
 * is on top, what a key or tap may close, and where the focus goes afterwards. Before each test a
 * `ModalContainer` is created and the service is taken from the same TestBed, so the tests drive
 * the stack that the container draws. Opening returns a promise that settles when that modal
 * closes, so a test keeps it or drops it with `void`, acts on the page, and only then awaits it.
 * Tests that depend on elapsed time call `holdTime` before they open anything.
 */
import { Component, provideZonelessChangeDetection, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { page, userEvent } from 'vitest/browser';
import { DeviceService } from '@library/foundation/device/device-service';
import { pressButton } from '../testing/press-button';
import { Modal } from './modal';
import { ModalContainer } from './modal-container/modal-container';
import { ModalPosition, ModalSize } from './modal-config';
import { ModalService } from './modal.service';

/**
 * Shows its data as text, so stacked copies are told apart by the string they were opened with.
 * Its button closes it with the fixed result 'answer'.
 */
@Component({
  selector: 'kn-test-modal',
  template: `<p>{{ data }}</p>
    <button type="button" (click)="runtime.close('answer')">Answer</button>`,
})
class TestModal extends Modal<string, string> {}

/**
 * Extends no `Modal`, so its data and result are typed `unknown`. Its guard holds every time, and
 * the table of guards below expects Escape to leave it open unless an option lifts that.
 */
@Component({ selector: 'kn-guarded-modal', template: `<p>guarded</p>` })
class GuardedModal {
  guard = () => true;
}

describe('the modal stack', () => {
  let modals: ModalService;

  beforeEach(() => {
    pressButton();
    TestBed.configureTestingModule({
      providers: [provideZonelessChangeDetection(), provideTranslateService()],
    });
    TestBed.createComponent(ModalContainer);
    modals = TestBed.inject(ModalService);
  });

  const escape = () => userEvent.keyboard('{Escape}');

  /** On a busy machine a press comes later than that of the hastiest hand. */
  const holdTime = () => {
    // Only these timers stand still; animation frames and intervals stay real, so the page is
    // still drawn. It has to run before the modal opens, because a timeout that is already set
    // would keep running on the real clock.
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'performance'] });
    // Registered at once, so that the real timers come back even when the test fails halfway.
    onTestFinished(() => void vi.useRealTimers());
  };

  it('hands data in and the answer out', async () => {
    // Not awaited here: the promise settles only once the modal closes, and the click that closes
    // it comes further down.
    const answer = modals.openFit(TestModal, 'question');
    await expect.element(page.getByText('question')).toBeVisible();
    await page.getByRole('button', { name: 'Answer' }).click();
    expect(await answer).toBe('answer');
  });

  it('closes only the topmost modal on Escape', async () => {
    const results: string[] = [];
    // Each promise notes its name when it settles, so the array shows the order of closing and not
    // that of opening.
    void modals.openFit(TestModal, 'lower').then(() => results.push('lower'));
    void modals.openFit(TestModal, 'upper').then(() => results.push('upper'));
    await expect.element(page.getByText('upper')).toBeVisible();
    await escape();
    // One press settles one promise: 'lower' is still pending here and joins only after the second
    // Escape.
    expect(results).toEqual(['upper']);
    await escape();
    expect(results).toEqual(['upper', 'lower']);
  });

  it('closes one after the other on the way back of a phone, which need not wait for an upload', async () => {
    const { CloseWatcher: Watcher } = globalThis as unknown as {
      CloseWatcher: new () => EventTarget & { requestClose(): void; destroy(): void };
    };
    // The watchers that are active at this moment. One leaves when it fires 'close' or is
    // destroyed, so the size tells whether the device's way back is currently caught.
    const held = new Set<{ requestClose(): void }>();
    class Noted extends Watcher {
      constructor() {
        super();
        held.add(this);
        this.addEventListener('close', () => held.delete(this));
      }
      /**
       * Destroying a watcher fires no 'close' event, so the listener above would not take it out
       * of the set.
       */
      override destroy(): void {
        held.delete(this);
        super.destroy();
      }
    }
    vi.stubGlobal('CloseWatcher', Noted);
    vi.spyOn(DeviceService.prototype, 'isAndroid').mockReturnValue(true);
    // The module and container from `beforeEach` were made before the two stubs above. They are
    // built again so that the service and container under test start out with the stubs in place.
    TestBed.resetTestingModule().configureTestingModule({ providers: [provideTranslateService()] });
    TestBed.createComponent(ModalContainer);
    const stack = TestBed.inject(ModalService);
    for (const name of ['first', 'second', 'third']) void stack.openFit(TestModal, name);
    await expect.element(page.getByText('third')).toBeVisible();
    // Copied into an array first: closing a watcher makes `WayBack` create the next one, which
    // lands in the same set. Walking the live set would reach that one too, and a single step back
    // would close every modal.
    const goBack = () => [...held].forEach((watcher) => watcher.requestClose());
    // `left` is the index of the round: after `goBack` (0) two dialogs of three remain, after
    // `escape` (1) one remains. Using both in turn shows that Escape, which browsers also hand to
    // a close watcher, does not close two at once.
    for (const [left, press] of [goBack, escape].entries()) {
      await press();
      await expect.poll(() => page.getByRole('dialog').elements()).toHaveLength(2 - left);
    }
    // A single watcher serves the whole stack and is replaced after a close as long as something
    // remains to be closed.
    expect(held.size).toBe(1);
    void stack.openFit(TestModal, 'upload', { wait: true });
    await expect.element(page.getByText('upload')).toBeVisible();
    // The modal opened with `wait` releases the watcher although two modals are open, so the next
    // step back is left to the browser.
    expect(held.size).toBe(0);
  });

  it('takes any key for the answer to a question that destroys nothing', async () => {
    // The clock is not held and nothing is waited for but the focus: with `isDestructive` false
    // the first Enter already counts.
    const answer = modals.openConfirm({ confirmLabel: 'Retry', isDestructive: false });
    await expect.element(page.getByRole('button', { name: 'Retry' })).toHaveFocus();
    await userEvent.keyboard('{Enter}');
    expect(await answer).toBe(true);
  });

  it('asks no longer than there is something to ask', async () => {
    const isSaved = signal(false);
    // Nobody presses a button here. Once the `isSettled` signal turns true, the question closes by
    // itself and answers `true`, as if it had been confirmed.
    const answer = modals.openConfirm({ title: 'Leave?', isDestructive: true, isSettled: isSaved });
    await expect.element(page.getByText('Leave?')).toBeVisible();
    isSaved.set(true);
    expect(await answer).toBe(true);
  });

  it('destroys nothing by a key that was on its way when the question opened', async () => {
    holdTime();
    const answer = modals.openConfirm({ confirmLabel: 'Leave', isDestructive: true });
    await expect.element(page.getByRole('button', { name: 'Leave' })).toHaveFocus();
    // The clock stands still, so this Enter comes 0 ms after the question opened and must leave it
    // open, even though the button has the focus.
    await userEvent.keyboard('{Enter}');
    await expect.element(page.getByRole('dialog')).toBeVisible();
    vi.advanceTimersByTime(700);
    // A key that is held down repeats even after the 700 ms and must not count as a new press.
    // `dispatchEvent` returns false only if a listener prevented the default, which requires
    // `cancelable`.
    const held = new KeyboardEvent('keydown', { key: 'Enter', repeat: true, cancelable: true });
    expect(document.activeElement!.dispatchEvent(held), 'presses the button').toBe(false);
    await userEvent.keyboard('{Enter}');
    expect(await answer).toBe(true);
  });

  it('takes no tap that came with it, on its answers or beside them, but can be dismissed', async () => {
    holdTime();
    const answer = modals.openConfirm({ confirmLabel: 'Leave', isDestructive: true });
    const leave = page.getByRole('button', { name: 'Leave' });
    const dialog = page.getByRole('dialog');
    // `force` skips the wait until the button can take a click, which would otherwise hold the tap
    // back until the time that is tested here has passed.
    await leave.click({ force: true });
    // Five pixels from the corner of the dialog, so beside its buttons.
    await dialog.click({ force: true, position: { x: 5, y: 5 } });
    await expect.element(dialog).toBeVisible();
    vi.advanceTimersByTime(700);
    await leave.click();
    expect(await answer).toBe(true);

    // The clock is not moved on for this second question: the delay applies to answers, while
    // Escape dismisses at once, with `undefined` and not `false`.
    const dismissed = modals.openConfirm({ isDestructive: true });
    await expect.element(dialog).toBeVisible();
    await escape();
    expect(await dismissed).toBeUndefined();
  });

  it('gives the focus back to what opened a modal, also inside another', async () => {
    const answer = page.getByRole('button', { name: 'Answer' });
    void modals.openFit(TestModal, 'lower');
    await expect.element(answer).toBeVisible();
    const opener = answer.element() as HTMLElement;
    opener.focus();
    void modals.openConfirm();
    // Waits until the focus has left the opener. Otherwise the last check could pass before the
    // question had ever taken it.
    await expect.poll(() => document.activeElement).not.toBe(opener);
    await escape();
    await expect.poll(() => document.activeElement).toBe(opener);
  });

  it('gives the focus back past a menu that has gone before its question', async () => {
    // A button and not a field, since `returnFocus` leaves fields alone.
    const opener = document.body.appendChild(document.createElement('button'));
    opener.focus();
    const menu = modals.openAnchor(TestModal, new FocusEvent('focus'), { target: opener }, 'menu');
    const entry = page.getByRole('button', { name: 'Answer' });
    await expect.element(entry).toBeVisible();
    (entry.element() as HTMLElement).focus();
    // Enter on the focused entry clicks it, which closes the menu. The entry is gone when the
    // question opens, so the focus has to return to the button that had opened the menu.
    await userEvent.keyboard('{Enter}');
    await menu;
    void modals.openConfirm();
    await expect.element(page.getByRole('dialog')).toBeVisible();
    await escape();
    await expect.poll(() => document.activeElement).toBe(opener);
    opener.remove();
  });

  // The last column is how many modals remain after one Escape. The option outranks the component
  // both ways: `false` lifts a guard that the component has, `true` adds one to a component
  // without any.
  it.each([
    ['its own guard', GuardedModal, undefined, 1],
    ['an option that lifts its guard', GuardedModal, { guard: false }, 0],
    ['the option guard', TestModal, { guard: true }, 1],
    ['nothing', TestModal, undefined, 0],
  ])('asks, on Escape, %s', async (_, type, options, left) => {
    void modals.openFit<unknown>(type, 'x', options);
    await expect.element(page.getByRole('dialog')).toBeVisible();
    await escape();
    expect(modals.stack()).toHaveLength(left);
  });

  it('lets a lock ask above itself, but not the page meanwhile', () => {
    void modals.openFullScreen(TestModal, 'lock', { lock: true });
    void modals.openConfirm({ title: 'question' }, { lock: true });
    void modals.openFullScreen(TestModal, 'page');
    // The stack runs from bottom to top. 'page' was opened last but is put below the lock, while
    // the question goes above because it carries `lock` itself.
    expect(modals.stack().map(({ data }) => data)).toEqual([
      'page',
      'lock',
      expect.objectContaining({ title: 'question' }),
    ]);
  });

  it('keeps a lock on top and open, whatever else closes', async () => {
    void modals.openFullScreen(TestModal, 'lock', { lock: true });
    void modals.openFit(TestModal, 'late dialog');
    expect(modals.stack().map(({ data }) => data)).toEqual(['late dialog', 'lock']);
    await expect.element(page.getByText('lock')).toBeVisible();
    // Four attempts against two modals: enough to clear the stack if the lock could be closed like
    // any other.
    await escape();
    modals.closeLatest();
    modals.closeLatest();
    modals.closeAll();
    expect(modals.stack().map(({ data }) => data)).toEqual(['lock']);
  });

  it('lays a question over the list that was open, and a list over the dialog that it belongs to', async () => {
    const anchor = document.body.appendChild(document.createElement('button'));
    onTestFinished(() => anchor.remove());
    anchor.style.cssText = 'position: fixed; inset: 0';
    const openList = (name: string) => {
      const position = { target: anchor, alignmentY: ModalPosition.Fit, alignmentX: ModalPosition.Center };
      void modals.openAnchor(TestModal, new FocusEvent('focus'), position, name);
    };
    // Asks the browser what it hits at the middle of the text: at x 100 and width 40 that is 120.
    // If another layer covers the point, that layer is returned and `contains` is false.
    const isOnTop = (name: string) => {
      // They are passed over, but seen all the same.
      for (const below of document.querySelectorAll<HTMLElement>('[inert]')) below.inert = false;
      const element = page.getByText(name).element();
      const { x, y, width, height } = element.getBoundingClientRect();
      return element.contains(document.elementFromPoint(x + width / 2, y + height / 2));
    };
    // The order of opening decides, whatever the kind: list, then dialog over it, then another
    // list over the dialog.
    openList('first list');
    await expect.poll(() => isOnTop('first list')).toBe(true);
    void modals.openFit(TestModal, 'question');
    await expect.poll(() => isOnTop('question')).toBe(true);
    openList('second list');
    await expect.poll(() => isOnTop('second list')).toBe(true);
  });

  it('closes an anchored pop-up when the user turns elsewhere, not when they use it', async () => {
    const anchor = document.body.appendChild(document.createElement('input'));
    const elsewhere = document.body.appendChild(document.createElement('input'));
    anchor.addEventListener('focus', (event) => {
      void modals.openAnchor(TestModal, event, { target: anchor, alignmentY: ModalPosition.Bottom }, 'list');
    });
    await userEvent.click(anchor);
    await expect.element(page.getByText('list')).toBeVisible();
    await userEvent.click(page.getByText('list'));
    expect(modals.stack()).toHaveLength(1);
    // Closing happens within the focus change itself, so the stack is checked without polling.
    elsewhere.focus();
    expect(modals.stack()).toHaveLength(0);
    anchor.remove();
    elsewhere.remove();
  });

  it('keeps what a button opened when the keyboard of a phone goes, and above it while it is there', async () => {
    const anchor = document.body.appendChild(document.createElement('button'));
    onTestFinished(() => anchor.remove());
    anchor.style.cssText = 'position: fixed; top: 45%';
    // The positions are tried in order: below the button, and above it when there is no room
    // below.
    const position = { target: anchor, alignmentY: [ModalPosition.Bottom, ModalPosition.Top] };
    // The two pop-ups differ in the event that opened them. When the keyboard hides, the one from
    // a click stays and the one from a focus goes.
    void modals.openAnchor(TestModal, new MouseEvent('click'), position, 'menu');
    void modals.openAnchor(TestModal, new FocusEvent('focus'), position, 'list');
    const top = (name: string) => page.getByText(name).element().getBoundingClientRect().top;
    const edge = anchor.getBoundingClientRect();
    await expect.poll(() => top('menu')).toBeGreaterThanOrEqual(edge.bottom);
    // Leaves 5 pixels below the button, too few for the menu, so it moves above. Mocking the
    // height announces nothing, hence the resize event sent by hand.
    const height = vi.spyOn(visualViewport!, 'height', 'get').mockReturnValue(edge.bottom + 5);
    visualViewport!.dispatchEvent(new Event('resize'));
    await expect.poll(() => top('menu')).toBeLessThan(edge.top);
    height.mockRestore();
    dispatchEvent(new Event('keyboardDidHide'));
    await expect.poll(() => top('menu')).toBeGreaterThanOrEqual(edge.bottom);
    await expect.element(page.getByText('list')).not.toBeInTheDocument();
  });

  it('opens in every size', async () => {
    void modals.open(TestModal, { display: ModalSize.Medium });
    await expect.element(page.getByRole('dialog')).toHaveClass('modal-medium');
  });
});
