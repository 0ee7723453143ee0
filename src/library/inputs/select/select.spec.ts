/*
 * Tests the select in a real browser, on a small page that binds a control, options and a
 * placeholder and logs what valueChange emits. The tests choose by user events or write through
 * the control, then compare the shown text, the control and the log. The view follows in a later
 * render, so what it shows is mostly polled.
 */
import { Component, signal, viewChild } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { KnControl } from '@library/controls/kn-control';
import { page, userEvent } from 'vitest/browser';
import { Select } from './select';

@Component({
  selector: 'kn-select-page',
  imports: [Select],
  template: `
    <kn-select
      label="Crane"
      valueProperty="identifier"
      [placeholder]="placeholder()"
      [options]="options()"
      [control]="control"
      (valueChange)="values.push($event)"
    />
  `,
})
class SelectPage {
  readonly placeholder = signal<string | undefined>('None');
  /**
   * The index serves as identifier: Tower is 0 and Mobile is 1. The 0 also proves that a falsy
   * value counts as a choice.
   */
  readonly options = signal(['Tower', 'Mobile'].map((name, identifier) => ({ identifier, name })));
  readonly control = new KnControl((control) => (control.value === null ? { message: 'Choose one' } : null));
  readonly values: unknown[] = [];
  readonly select = viewChild.required(Select);
}

describe('kn-select', () => {
  const list = page.getByLabelText('Crane');
  // Undefined when no option is selected at all, which differs from the empty text of a blank
  // entry.
  const shown = () => (list.element() as HTMLSelectElement).selectedOptions[0]?.text;
  const open = () => TestBed.createComponent(SelectPage).componentInstance;

  it('stores what is chosen, and nothing for the placeholder', async () => {
    const { control, values } = open();
    await userEvent.selectOptions(list, 'Tower');
    expect(control.value).toBe(0);
    await userEvent.selectOptions(list, 'None');
    expect(control.value).toBeNull();
    // The control holds null for the placeholder, while the output says undefined.
    expect(values).toEqual([0, undefined]);
  });

  it('shows what code writes, also before its options are there', async () => {
    const { control, options, values } = open();
    const loaded = options();
    options.set([]);
    control.setValue(1, { emitEvent: false });
    // With no option to name it, the value itself is the text shown.
    await expect.poll(() => shown()).toBe('1');
    options.set(loaded);
    await expect.poll(() => shown()).toBe('Mobile');
    // Only choices of the user are logged, not what code has written.
    expect(values).toEqual([]);
  });

  it('keeps a value that is no longer offered until another is chosen', async () => {
    const { control } = open();
    control.setValue('Floating');
    await expect.poll(() => shown()).toBe('Floating');
    await userEvent.selectOptions(list, 'Tower');
    // The entry that stood in for the unknown value goes as soon as the value is another.
    await expect.poll(() => list.element().textContent).not.toContain('Floating');
    expect(shown()).toBe('Tower');
  });

  it('has an empty face without a choice or a placeholder', async () => {
    open().placeholder.set(undefined);
    await expect.poll(() => shown()).toBe('');
  });

  it('asks for a choice once it was left', async () => {
    open();
    await expect.element(list).toBeVisible();
    list.element().focus();
    await userEvent.tab();
    await expect.element(page.getByText('Choose one')).toBeVisible();
  });

  it('is out of reach for the keyboard too while disabled', async () => {
    const { control } = open();
    control.disable();
    await expect.element(list).toBeDisabled();
  });

  it('forgets its options and its value when reset', async () => {
    const { control, values, select } = open();
    await userEvent.selectOptions(list, 'Mobile');
    select().reset();
    // Read without waiting: the reset changes the control and emits before it returns.
    expect([control.value, control.touched, values]).toEqual([undefined, false, [1, undefined]]);
    // The page's own options signal has not changed, so its binding does not bring Tower and
    // Mobile back.
    await expect.poll(() => list.element().textContent!.trim()).toBe('None');
  });
});
