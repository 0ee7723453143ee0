/*
 * Tests the cost field inside a small page that binds its value and control and collects each
 * reported value. What is typed are units of the currency, what is reported are whole cents. The
 * tests follow the typing key by key, and check that merely visiting the field changes nothing and
 * which currency an amount gets.
 */
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { KnControl } from '@library/controls/kn-control';
import { costText } from '@library/display/texts/number-texts';
import { writeNumbersIn } from '@library/foundation/number-text';
import { CostModelFormat } from '@sdk';
import { page, userEvent } from 'vitest/browser';
import { Cost } from './cost';

const aud = (amount: number) => ({ amount, currency: 'AUD' });

@Component({
  selector: 'kn-cost-page',
  imports: [Cost],
  template: `
    <kn-cost label="Cost" [value]="value()" [control]="control" (valueChange)="values.push($event)" />
    <button type="button">Next</button>
  `,
})
class CostPage {
  readonly value = signal<CostModelFormat | undefined>(undefined);
  readonly control = new KnControl();
  readonly values: unknown[] = [];
}

describe('kn-cost', () => {
  beforeEach(() => TestBed.configureTestingModule({ providers: [provideTranslateService({ lang: 'en' })] }));
  const field = page.getByLabelText('Cost');
  const open = () => TestBed.createComponent(CostPage).componentInstance;

  // Each row holds the keys, the values reported on the way, and the text after leaving. For
  // "2.50" the "2" reports 200 and the "5" reports 250; the point and the last zero change no
  // amount, so they report nothing. The third decimal of "1.234" isn't taken, which leaves 123 as
  // the last value.
  it.each([
    ['2.50', [aud(200), aud(250)], '2.50'],
    ['0.29', [aud(0), aud(20), aud(29)], '0.29'],
    ['0', [aud(0)], '0'],
    ['12,5', [aud(100), aud(1200), aud(1250)], '12.5'],
    // What can't be taken stays to be put right.
    ['1.234', [aud(100), aud(120), aud(123)], '1.234'],
    ['-5', [], '-5'],
  ])(
    'reports whole cents while "%s" is typed, and shows what it holds when left',
    async (keys, values, left) => {
      const page = open();
      await userEvent.type(field, keys);
      expect(page.values).toEqual(values);
      // The text isn't rewritten under the user's hands: "12,5" becomes "12.5" only when the field
      // is left.
      await expect.element(field).toHaveValue(keys);
      await userEvent.tab();
      await expect.element(field).toHaveValue(left);
    },
  );

  it('shows a cost that arrives later, and leaves it as it is', async () => {
    const { control, value } = open();
    await expect.element(field).toHaveValue('');
    value.set(aud(1234));
    await expect.element(field).toHaveValue('12.34');
    // A fraction of a cent is rounded for display only: 28.999999999999996 gives 29 cents, shown
    // as 0.29.
    const saved = { amount: 28.999999999999996, currency: 'NZD' };
    control.setValue(saved);
    await expect.element(field).toHaveValue('0.29');
    await userEvent.click(field);
    await userEvent.tab();
    // `toBe` asks for the very same object, so even writing back an equal cost would fail.
    expect(control.value).toBe(saved);
  });

  it('keeps the currency of a cost while it is corrected, until the field is emptied', async () => {
    const { control, value } = open();
    value.set({ amount: 1250, currency: 'GBP' });
    await expect.element(page.getByText('GBP')).toBeVisible();
    // Selects the old text first, so typing replaces it without the field ever being empty. An
    // empty field would lose the currency.
    await userEvent.type(field, '{Control>}a{/Control}0.5');
    expect(control.value).toEqual({ amount: 50, currency: 'GBP' });
    await userEvent.clear(field);
    await expect.element(page.getByText('$')).toBeVisible();
    await userEvent.type(field, '3');
    // Emptying the field removed the stored cost and its currency with it, so the new amount gets
    // the default.
    expect(control.value).toEqual(aud(300));
  });

  it.each(['en', 'it', 'ru'])('takes an amount as %s shows it elsewhere', async (language) => {
    writeNumbersIn(language);
    // The language of numbers is shared by all tests, so it is put back even when this one fails.
    onTestFinished(() => writeNumbersIn('en'));
    const { control } = open();
    await userEvent.fill(field, costText(aud(123450)));
    expect([control.value, control.valid]).toEqual([aud(123450), true]);
  });

  it('shows a bare number as it stands, and leaves it until it is changed', async () => {
    const { control, value } = open();
    // The type forbids a bare number, but stored data may hold one. It isn't taken for cents: 1250
    // stays 1250 and doesn't become 12.50.
    value.set(1250 as never);
    await expect.element(field).toHaveValue('1250');
    await userEvent.click(field);
    await userEvent.tab();
    expect(control.value).toBe(1250);
  });
});
