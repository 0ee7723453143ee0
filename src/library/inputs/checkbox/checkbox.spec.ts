/*
 * Tests the check box together with the row directive around it, on a page that records the values
 * and touches the box reports. The tests change the control from code or press as a user would,
 * then compare what is shown with what was reported.
 */
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { KnControl } from '@library/controls/kn-control';
import { page, userEvent } from 'vitest/browser';
import { Checkbox } from './checkbox';
import { CheckboxContainer } from './checkbox-container';

@Component({
  selector: 'kn-checkbox-page',
  imports: [Checkbox, CheckboxContainer],
  template: `
    <div checkboxContainer>
      <p>Row</p>
      <p>
        <kn-checkbox
          label="Fenced"
          [control]="control"
          [disabled]="disabled()"
          (valueChange)="values.push($event)"
          (touchedChange)="touches.push($event)"
        />
      </p>
    </div>
  `,
})
class CheckboxPage {
  readonly control = new KnControl();
  readonly disabled = signal(false);
  readonly values: unknown[] = [];
  readonly touches: boolean[] = [];
}

describe('kn-checkbox', () => {
  const box = page.getByRole('checkbox', { name: 'Fenced' });
  const open = () => TestBed.createComponent(CheckboxPage).componentInstance;

  it('is ticked once by a press on its label, and once by a press on the row around it', async () => {
    const { values } = open();
    // The press on the label makes the browser click the box as well, and both clicks reach the
    // row. If the row answered them too, the list would hold more than one value.
    await userEvent.click(page.getByText('Fenced'));
    expect(values).toEqual([true]);
    // This paragraph holds no box, so the row itself turns true into false.
    await userEvent.click(page.getByText('Row'));
    expect(values).toEqual([true, false]);
    await expect.element(box).not.toBeChecked();
  });

  it('is not ticked by the text "false"', async () => {
    const { control } = open();
    // A text that isn't empty counts as true in JavaScript, so a plain test of truth would tick
    // the box.
    control.setValue('false');
    await expect.element(box).not.toBeChecked();
    expect(document.querySelector('kn-radio-input-wrapper.checked')).toBeNull();
  });

  it('stays as it is while disabled', async () => {
    const { control, disabled } = open();
    disabled.set(true);
    await expect.element(box).toBeDisabled();
    // With force the click is sent without waiting for the element to be ready for it.
    await userEvent.click(page.getByText('Fenced'), { force: true });
    await userEvent.click(page.getByText('Row'));
    // Still null, and not false: neither press has written anything.
    expect(control.value).toBeNull();
  });

  it('shows what code writes, and says when it is left', async () => {
    const { control, values, touches } = open();
    // Without an event the subscribers of the control hear nothing, yet the box has to follow. The
    // empty list of values below shows that valueChange stays silent about what code writes.
    control.setValue(true, { emitEvent: false });
    await expect.element(box).toBeChecked();
    box.element().focus();
    await userEvent.tab();
    expect([values, touches, control.touched]).toEqual([[], [true], true]);
  });

  it('goes back when its change is refused at once', async () => {
    const { control } = open();
    // Sets false while true is still being announced; the value is false the second time, which
    // ends the loop. The browser has ticked its box by then, so the box has to be put back
    // although the control ends where it began.
    control.valueChanges.subscribe(() => control.value && control.setValue(false));
    await userEvent.click(page.getByText('Fenced'));
    await expect.element(box).not.toBeChecked();
  });
});
