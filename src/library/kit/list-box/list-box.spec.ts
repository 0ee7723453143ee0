/*
 * Drives the list box in a real browser, with clicks and keys, through a host component whose
 * signals stand for what a caller can change. A new host is made before each test, so its options
 * and its picked values start afresh. A test opens a list from one of the host's fields or
 * buttons, reads the rows from the whole page by their role, and compares what has arrived in
 * picked. Lists open, change and close with some delay, so checks that wait for a change poll for
 * it.
 */
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { FormControl, ReactiveFormsModule } from '@angular/forms';
import { provideTranslateService } from '@ngx-translate/core';
import { page, userEvent } from 'vitest/browser';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { ModalContainer } from '../modal/modal-container/modal-container';
import { ModalService } from '../modal/modal.service';
import { ListBoxResults } from './list-box-results';
import { ListBoxTrigger } from './list-box-trigger';

/**
 * A text field, a button, a search and a button with a template share one options signal and one
 * picked array. What a test sets therefore holds for whichever of them it opens.
 */
@Component({
  selector: 'kn-test-host',
  imports: [ListBoxResults, ListBoxTrigger, ModalContainer, ReactiveFormsModule],
  template: `
    <input
      aria-label="Trade"
      listBox
      [options]="options()"
      [readOnly]="readOnly()"
      (optionSelected)="picked.push($event)"
    />
    <button type="button" listBox [options]="options()" (optionSelected)="picked.push($event)">Trade</button>
    <input
      aria-label="Search"
      listBoxResults
      [formControl]="text"
      [options]="options()"
      [minSearchLength]="minimum()"
      [allowCustom]="custom()"
      [noResultsMsg]="message()"
      hasSearchConfigured
      (optionSelected)="picked.push($event)"
    />
    <button
      type="button"
      listBox
      [options]="options()"
      [template]="columns"
      (optionSelected)="picked.push($event)"
    >
      Columns
    </button>
    <ng-template #columns><button type="button" (click)="picked.push('reset')">Reset</button></ng-template>
    <kn-modal-container />
  `,
})
class TestHost {
  /**
   * Three rows, of which two can be picked: the last one only informs. Null stands for options
   * that have not come yet, which differs from an empty list.
   */
  readonly options = signal<readonly unknown[] | null>([
    'Mason',
    'Joiner',
    { name: 'Ask', _notSelectable: true },
  ]);
  readonly readOnly = signal(false);
  readonly minimum = signal('0');
  readonly custom = signal(false);
  readonly message = signal<string | undefined>(undefined);
  readonly text = new FormControl('');
  readonly picked: unknown[] = [];
}

describe('the list box', () => {
  let host: TestHost;
  // Empty while no list is open. It doesn't tell whose list the rows belong to, so a test should
  // have one open at a time.
  const rows = () =>
    page
      .getByRole('option')
      .elements()
      .map((row) => row.textContent.trim());
  const field = (name: string) => page.getByRole('combobox', { name });
  const press = (keys: string) => userEvent.keyboard(keys);

  beforeEach(async () => {
    // No translations are given, so ngx-translate answers with the keys themselves, and rows can
    // be compared with SharedTermsTK.
    TestBed.configureTestingModule({ providers: [provideTranslateService()] });
    const fixture = TestBed.createComponent(TestHost);
    host = fixture.componentInstance;
    await fixture.whenStable();
  });

  it('picks with the arrow keys, round the ends, but no inert row', async () => {
    await field('Trade').click();
    await expect.poll(rows).toEqual(['Mason', 'Joiner', 'Ask']);
    // From position 0, ArrowUp goes round to position 2, the inert row. Enter there neither picks
    // nor closes.
    await press('{ArrowUp}{Enter}');
    expect(host.picked).toEqual([]);
    // The first ArrowDown goes from 2 round to 0, the second to 1, which is Joiner. This works
    // only because the list is still open.
    await press('{ArrowDown}{ArrowDown}{Enter}');
    await expect.poll(() => host.picked).toEqual(['Joiner']);
    expect(rows()).toEqual([]);
  });

  it('opens under a button by Enter', async () => {
    const button = page.getByRole('button', { name: 'Trade' });
    (button.element() as HTMLElement).focus();
    await press('{Enter}');
    await expect.poll(rows).toHaveLength(3);
    // Position 0 is active from the start, so a single step reaches the second row.
    await press('{ArrowDown}{Enter}');
    await expect.poll(() => host.picked).toEqual(['Joiner']);
  });

  it('scrolls in one place, also in a low window', async () => {
    // The size of the window outlasts a test, so it is put back even if a check fails.
    onTestFinished(() => page.viewport(414, 896));
    host.options.set(Array.from({ length: 40 }, (_, index) => `Trade ${index}`));
    for (const height of [896, 160]) {
      await page.viewport(414, height);
      await field('Trade').click();
      await expect.poll(rows).toHaveLength(40);
      // It finds its place only after its rows are there.
      const areas = () => [...document.querySelectorAll('.popup.placed, .popup.placed .list')];
      // An area counts if it has more content than room and its style lets it scroll. Two such
      // areas, one in the other, would give two scrollbars; none would leave rows out of reach.
      const scrolls = (area: Element) =>
        area.scrollHeight > area.clientHeight && getComputedStyle(area).overflowY === 'auto';
      await expect.poll(() => areas().filter(scrolls)).toHaveLength(1);
      await press('{Escape}');
    }
  });

  it('is as high as ever once a low window has grown', async () => {
    onTestFinished(() => page.viewport(414, 896));
    host.options.set(Array.from({ length: 40 }, (_, index) => `Trade ${index}`));
    const height = () => document.querySelector('.popup.placed')?.clientHeight;
    await field('Trade').click();
    await expect.poll(height).toBeGreaterThan(0);
    // Measured only after the poll above, since there is no height before the pop-up has been
    // placed.
    const usual = height()!;
    await page.viewport(414, 160);
    await expect.poll(height).toBeLessThan(usual);
    await page.viewport(414, 896);
    await expect.poll(height).toBe(usual);
  });

  it('leaves Enter to a word that is being composed, and opens again after Escape', async () => {
    await field('Trade').click();
    await expect.poll(rows).toHaveLength(3);
    // Made by hand, to set isComposing. It has to bubble, because the list listens for keys on the
    // document.
    const confirmation = new KeyboardEvent('keydown', { key: 'Enter', isComposing: true, bubbles: true });
    document.activeElement!.dispatchEvent(confirmation);
    expect(host.picked).toEqual([]);
    await press('{Escape}');
    await expect.poll(rows).toEqual([]);
    await field('Trade').click();
    await expect.poll(rows).toHaveLength(3);
  });

  it('follows its options while open, and opens for late ones', async () => {
    host.options.set(null);
    await field('Trade').click();
    // The click came while there was nothing to show; the list opens as soon as there is. The next
    // change reaches the open list without another click.
    host.options.set(['Mason']);
    await expect.poll(rows).toEqual(['Mason']);
    host.options.set(['Mason', 'Joiner']);
    await expect.poll(rows).toEqual(['Mason', 'Joiner']);
    await page.getByRole('option', { name: 'Joiner' }).click();
    await expect.poll(() => host.picked).toEqual(['Joiner']);
  });

  it('changes nothing under a finger', async () => {
    await field('Trade').click();
    await expect.poll(rows).toHaveLength(3);
    const row = page.getByRole('option', { name: 'Joiner' }).element();
    // A bare pointerdown instead of a click, so that the finger stays down while the options
    // change.
    row.dispatchEvent(new PointerEvent('pointerdown', { bubbles: true }));
    host.options.set(['Slater']);
    // Renders what is pending; otherwise the old rows might stand there merely because nothing has
    // been drawn yet.
    await TestBed.tick();
    expect(rows()).toHaveLength(3);
    // Lifting the finger lets the held back options through.
    row.dispatchEvent(new PointerEvent('pointerup', { bubbles: true }));
    await expect.poll(rows).toEqual(['Slater']);
  });

  it('opens nothing unasked, and nothing under a field that is only read', async () => {
    host.options.set(['Mason']);
    await TestBed.tick();
    expect(rows()).toEqual([]);
    const button = page.getByRole('button', { name: 'Trade' });
    await button.click();
    await expect.poll(rows).toEqual(['Mason']);
    await press('{Escape}');
    await expect.element(button).toHaveFocus();
    // The button has the focus again, but the list was closed with Escape, so new options must not
    // bring it back.
    host.options.set(['Joiner']);
    await TestBed.tick();
    expect(rows()).toEqual([]);
    host.readOnly.set(true);
    await field('Trade').click();
    await TestBed.tick();
    expect(rows()).toEqual([]);
  });

  it('stays closed when a dialog gives the focus back to its field, until the next key', async () => {
    await field('Trade').click();
    await expect.poll(rows).toHaveLength(3);
    await press('{Escape}');
    // Not awaited, because the test itself has to dismiss the dialog further down.
    void TestBed.inject(ModalService).openAlert();
    await expect.element(page.getByRole('dialog')).toBeVisible();
    // No key that goes on with the typing closes it.
    const dismiss = () => press('{Escape}').then(() => page.getByRole('dialog').elements());
    // Each try presses Escape again, so the interval leaves a pause between the keys.
    await expect.poll(dismiss, { interval: 1000 }).toEqual([]);
    await expect.element(field('Trade')).toHaveFocus();
    // The focus alone must not open the list, or it would pop up after every dialog; the ArrowDown
    // below does.
    expect(rows()).toEqual([]);
    await press('{ArrowDown}');
    await expect.poll(rows).toHaveLength(3);
  });

  it('leaves the keys to the buttons of a template', async () => {
    await page.getByRole('button', { name: 'Columns' }).click();
    await expect.element(page.getByRole('button', { name: 'Reset' })).toBeVisible();
    // Tab moves from the list to Reset. There ListBox.press leaves Enter alone, so the button gets
    // its click; otherwise Enter would pick the active option, Mason.
    await press('{Tab}{Enter}');
    expect(host.picked).toEqual(['reset']);
  });

  describe('under a search', () => {
    const search = () => field('Search');

    it('waits with its hint until the user pauses', async () => {
      // Only the timers of the pause are replaced, so the test decides when the user has paused.
      // One letter is fewer than the minimum of three, hence the hint.
      vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
      onTestFinished(() => void vi.useRealTimers());
      host.minimum.set('3');
      await search().click();
      await press('a');
      expect(rows()).toEqual([]);
      vi.advanceTimersByTime(500);
      await expect.poll(rows).toEqual([SharedTermsTK.SearchLabelMinSearchLength]);
      // The clock isn't moved here: with the field empty, the hint has to go without a pause.
      await press('{Backspace}');
      await expect.poll(rows).toEqual([]);
    });

    it('offers the typed text unless an option says the same', async () => {
      host.custom.set(true);
      host.options.set(['Mason']);
      await search().click();
      await press('Maso');
      // Nothing filters the options here, so Mason stays, and the typed text is offered above it.
      // One more letter makes both the same, and the extra row goes.
      await expect.poll(rows).toEqual([`${SharedTermsTK.SearchLabelSelectResults} 'Maso'`, 'Mason']);
      await press('n');
      await expect.poll(rows).toEqual(['Mason']);
      // The text is now "Masonry " with a blank at its end, but what is picked comes without it. A
      // text of blanks, as set below, isn't offered at all.
      await press('ry {Enter}');
      await expect.poll(() => host.picked).toEqual(['Masonry']);
      host.text.setValue(' ');
      await expect.poll(rows).toEqual(['Mason']);
    });

    // Null says nothing, as the options are still to come. An empty list says the usual message or
    // the caller's own, and an empty message turns the row off.
    it.each([
      [null, undefined, []],
      [[], undefined, [SharedTermsTK.SearchLabelNoResults]],
      [[], 'Nobody', ['Nobody']],
      [[], '', []],
    ])('says of the options %o with the message %o: %o', async (options, message, expected) => {
      host.options.set(options);
      host.message.set(message);
      await search().click();
      await press('x');
      await expect.poll(rows).toEqual(expected);
    });

    it('offers the first match of a typed text, whatever row was active before', async () => {
      host.options.set(['Slater', 'Mason', 'Joiner']);
      await search().click();
      // The arrows move away from the first row before the letter is typed. Were that position
      // kept for the new options, Enter would pick a later row than Mason.
      await press('{ArrowDown}{ArrowDown}m');
      host.options.set(['Mason', 'Mariner', 'Miller']);
      await expect.poll(rows).toHaveLength(3);
      await press('{Enter}');
      await expect.poll(() => host.picked).toEqual(['Mason']);
    });

    it('stays closed after a quick choice', async () => {
      await search().click();
      await press('m{Enter}');
      await expect.poll(() => host.picked).toEqual(['Mason']);
      // Longer than the 500 ms after which the search acts on typed text, so a timer left over
      // from the letter would have opened the list again by now.
      await new Promise((resolve) => setTimeout(resolve, 600));
      expect(rows()).toEqual([]);
    });
  });

  it('has room for words under a narrow field', async () => {
    const input = field('Trade').element() as HTMLElement;
    input.style.width = '80px';
    input.focus();
    await press('{ArrowDown}');
    const row = page.getByRole('option', { name: 'Joiner' });
    await expect.element(row).toBeVisible();
    // The row may be wider than its field of 80 pixels; a list of the field's width would fail
    // here.
    expect(row.element().clientWidth).toBeGreaterThanOrEqual(150);
  });
});
