/*
 * Runs the drawer in a real page and follows each way to open and close it: from outside, by
 * Escape, by a click beside it, by a swipe and by its handle. The first host binds the drawer to a
 * signal and records what it reports, so the tests can tell a change from outside from one that
 * the drawer made itself. The second host puts a drawer into a modal dialog, to see which of the
 * two Escape reaches first.
 */
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { page, userEvent } from 'vitest/browser';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { ModalContainer } from '../modal/modal-container/modal-container';
import { ModalService } from '../modal/modal.service';
import { pressButton } from '../testing/press-button';
import { Drawer } from './drawer';

/**
 * No label is set at first, so the drawer takes its name from the `h2`. `openChange` has to write
 * back to `isOpen`, or the signal would still say open after the drawer closed itself.
 */
@Component({
  selector: 'kn-test-host',
  imports: [Drawer],
  template: `
    <button type="button" (click)="isOpen.set(true)">Filters</button>
    <kn-drawer
      showHandle
      [open]="isOpen()"
      [label]="label()"
      (openChange)="changes.push($event); isOpen.set($event)"
    >
      <h2>Filter the table</h2>
      <button type="button">Clear</button>
    </kn-drawer>
  `,
})
class TestHost {
  readonly isOpen = signal(false);
  readonly label = signal<string | undefined>(undefined);
  readonly changes: boolean[] = [];
}

@Component({
  selector: 'kn-test-dialog',
  imports: [Drawer],
  template: `<h1>Inspection</h1>
    <kn-drawer label="Sections" [open]="true"><button type="button">Roof</button></kn-drawer>`,
})
class DialogWithDrawer {}

describe('kn-drawer', () => {
  const opener = page.getByRole('button', { name: 'Filters' });
  const drawer = page.getByRole('dialog', { name: 'Filter the table' });

  function show() {
    TestBed.configureTestingModule({ providers: [provideTranslateService()] });
    const { componentInstance, nativeElement } = TestBed.createComponent(TestHost);
    return { host: componentInstance, element: nativeElement as Element };
  }

  it('opens from outside in silence, takes the focus, and gives it back on Escape', async () => {
    const { host } = show();
    await opener.click();
    await expect.element(drawer).toHaveFocus();
    // A model doesn't emit when its parent's binding changes it, only when the component sets it.
    // The opening by the signal therefore leaves no entry.
    expect(host.changes).toEqual([]);
    // Going backwards from the panel must not lead to the page behind it.
    await userEvent.tab({ shift: true });
    await expect.element(drawer).toHaveFocus();
    await userEvent.keyboard('{Escape}');
    await expect.element(drawer).not.toBeInTheDocument();
    await expect.element(opener).toHaveFocus();
    expect(host.changes).toEqual([false]);
  });

  it('closes alone on Escape inside a dialog, wherever the focus is', async () => {
    TestBed.configureTestingModule({ providers: [provideTranslateService()] });
    TestBed.createComponent(ModalContainer);
    pressButton();
    void TestBed.inject(ModalService).openMedium(DialogWithDrawer);
    const [sections, dialog] = ['Sections', 'Inspection'].map((name) => page.getByRole('dialog', { name }));
    await expect.element(sections).toHaveFocus();
    // With the focus on no element of the drawer, Escape can't be caught by a listener on the
    // panel alone.
    (document.activeElement as HTMLElement).blur();
    // The first Escape may close just the topmost layer, the drawer. The dialog below it needs a
    // second one.
    await userEvent.keyboard('{Escape}');
    await expect.element(sections).not.toBeInTheDocument();
    await expect.element(dialog).toBeVisible();
    await userEvent.keyboard('{Escape}');
    await expect.element(dialog).not.toBeInTheDocument();
  });

  it('closes beside the panel', async () => {
    const { host, element } = show();
    host.isOpen.set(true);
    await expect.element(drawer).toBeVisible();
    // The panel comes in from the right, so a point 10 pixels from the left edge hits the backdrop
    // and not the panel.
    await userEvent.click(element.querySelector('.kn-backdrop')!, { position: { x: 10, y: 100 } });
    expect(host.changes).toEqual([false]);
  });

  it('closes when a finger pushes it back', async () => {
    const { host, element } = show();
    host.isOpen.set(true);
    await expect.element(drawer).toBeVisible();
    // Plays a touch that starts at x = 200 and ends `distance` further right. The events bubble,
    // since they start at the heading and are handled further up.
    const push = (distance: number) => {
      const finger = { pointerType: 'touch', clientX: 200, bubbles: true };
      const panel = element.querySelector('h2')!;
      panel.dispatchEvent(new PointerEvent('pointerdown', finger));
      panel.dispatchEvent(new PointerEvent('pointerup', { ...finger, clientX: 200 + distance }));
    };
    // A push to the left ends at 100 and one of 20 to the right ends at 220: the first has the
    // wrong direction, the second is too short. Only the push that ends at 300 closes the drawer.
    push(-100);
    push(20);
    expect(host.changes).toEqual([]);
    push(100);
    expect(host.changes).toEqual([false]);
  });

  it('opens and closes by its handle', async () => {
    const { host } = show();
    // The label goes before the heading, so the dialog is now called "Rows". The handle's name has
    // the same label after its action.
    host.label.set('Rows');
    // No translations are loaded, so the translate pipe gives back the keys themselves and the
    // test can look for them.
    await page.getByRole('button', { name: `${SharedTermsTK.ActionExpand} Rows` }).click();
    await expect.element(page.getByRole('dialog', { name: 'Rows' })).toBeVisible();
    await page.getByRole('button', { name: `${SharedTermsTK.ActionCollapse} Rows` }).click();
    // Unlike an opening from outside, both presses on the handle are changes by the drawer itself,
    // so both are reported.
    expect(host.changes).toEqual([true, false]);
    await expect.element(page.getByText('Clear')).not.toBeInTheDocument();
  });
});
