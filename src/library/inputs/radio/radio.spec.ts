/*
 * Checks the radio group in a real browser: what it stores and reports, how it finds the stored
 * value among its options, and what it shows when a choice is refused or disabled. One page holds
 * a group of records in the usual layout and a yes or no question in a layout of its own. Tests
 * write to the controls or press options, then compare the buttons with the stored values.
 */
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { KnControl } from '@library/controls/kn-control';
import { page, userEvent } from 'vitest/browser';
import { BoolRadios } from './bool-radios';
import { Radio } from './radio';

/**
 * 'Dry' becomes { _id: 'dry', name: 'Dry' }. Each call makes new objects, so options loaded anew
 * can be matched by their key only.
 */
const seeds = (...names: string[]) => names.map((name) => ({ _id: name.toLowerCase(), name }));

@Component({
  selector: 'kn-radio-page',
  imports: [BoolRadios, Radio],
  template: `
    <kn-radio
      label="Weather"
      trackBy="_id"
      [options]="options()"
      [valueProperty]="valueProperty()"
      [control]="control"
      (valueChange)="values.push($event)"
    />
    <kn-radio label="Fenced" valueProperty="value" [options]="answers" [control]="fenced">
      <kn-bool-radios options />
    </kn-radio>
  `,
})
class RadioPage {
  readonly options = signal(seeds('Dry', 'Rain'));
  readonly valueProperty = signal<string | undefined>(undefined);
  readonly answers = [
    { name: 'Yes', value: true },
    { name: 'No', value: false },
  ];
  readonly control = new KnControl();
  readonly fenced = new KnControl();
  /**
   * Collects what valueChange reports; a value written by code must not appear here.
   */
  readonly values: unknown[] = [];
}

describe('kn-radio', () => {
  const option = (name: string) => page.getByRole('radio', { name });
  const open = () => TestBed.createComponent(RadioPage).componentInstance;

  it('stores the chosen option, or one property of it', async () => {
    const { control, options, valueProperty, values } = open();
    await userEvent.click(page.getByText('Dry'));
    expect(control.value).toBe(options()[0]);
    expect([control.touched, control.dirty]).toEqual([true, true]);
    // From now on only the key is handed out, so the second report is 'rain' where the first was a
    // whole record.
    valueProperty.set('_id');
    await userEvent.keyboard('{ArrowDown}');
    expect(values).toEqual([options()[0], 'rain']);
    await expect.element(option('Rain')).toBeChecked();
  });

  it('knows a stored record by its key among options that were loaded anew', async () => {
    const { control, options, values } = open();
    // Only the _id agrees with the option; the differing name would betray a stored record that
    // was replaced.
    control.setValue({ _id: 'rain', name: 'Rain, as it was called' }, { emitEvent: false });
    await expect.element(option('Rain')).toBeChecked();
    options.set(seeds('Snow', 'Rain'));
    await expect.element(option('Snow')).toBeVisible();
    await expect.element(option('Rain')).toBeChecked();
    // Finding the option again is a matter of display: the control keeps its old record and
    // nothing is reported.
    expect([control.value.name, values]).toEqual(['Rain, as it was called', []]);
  });

  it('keeps a value that is no longer offered until another is chosen', async () => {
    const { control } = open();
    // No option has this key, so the group adds the stored value as a disabled one. It goes as
    // soon as another is chosen.
    control.setValue({ _id: 'hail', name: 'Hail' });
    await expect.element(option('Hail')).toBeChecked();
    await expect.element(option('Hail')).toBeDisabled();
    await userEvent.click(page.getByText('Dry'));
    await expect.element(option('Hail')).not.toBeInTheDocument();
  });

  it('tells no from nothing, in a layout of the page', async () => {
    const { fenced } = open();
    // An empty control is not yet a no, although both are falsy.
    await expect.element(option('No')).not.toBeChecked();
    fenced.setValue(false);
    await expect.element(option('No')).toBeChecked();
    await userEvent.click(page.getByText('Yes'));
    expect(fenced.value).toBe(true);
    // As other programs store it.
    fenced.setValue('false');
    // The text 'false' finds the option whose value is the boolean false, but is not converted in
    // the control.
    await expect.element(option('No')).toBeChecked();
    expect(fenced.value).toBe('false');
  });

  it('shows the old choice when the new one is refused at once', async () => {
    const { fenced } = open();
    fenced.setValue(false);
    // Writes false back while the press is still being handled; the nested call gets false and
    // ends there. The choice is then the same as before, so RadioOption also has to follow the
    // control's revision to uncheck the button that the browser has checked.
    fenced.valueChanges.subscribe((value) => value && fenced.setValue(false));
    await userEvent.click(page.getByText('Yes'));
    await expect.element(option('No')).toBeChecked();
  });

  it('offers nothing while disabled', async () => {
    const { fenced } = open();
    fenced.disable();
    await expect.element(option('Yes')).toBeDisabled();
    fenced.enable();
    await expect.element(option('Yes')).toBeEnabled();
  });
});

@Component({
  selector: 'kn-unnamed-radios',
  imports: [Radio],
  template: `
    <kn-radio [options]="['Dry']"><span>Required</span></kn-radio>
    <kn-radio [options]="['Rain']"><span></span></kn-radio>
  `,
})
class UnnamedRadios {}

// The first group has words in its label row, the second an empty span, which must take up no
// height.
it('radio buttons without a label keep what the page says of them, and no room for nothing', async () => {
  TestBed.createComponent(UnnamedRadios);
  await expect.element(page.getByText('Required')).toBeVisible();
  const rows = [...document.querySelectorAll<HTMLElement>('kn-radio > .kn-input-label')];
  expect(rows.map((row) => row.offsetHeight > 0)).toEqual([true, false]);
});
