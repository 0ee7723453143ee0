import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { KnControl } from '@library/controls/kn-control';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { page, userEvent } from 'vitest/browser';
import { NumberInput } from './number-input';

@Component({
  selector: 'kn-number-page',
  imports: [NumberInput],
  template: `
    <kn-number
      label="Workers"
      precision="2"
      [value]="value()"
      [control]="control"
      (valueChange)="values.push($event)"
    />
    <button type="button">Next</button>
  `,
})
class NumberPage {
  readonly value = signal<number | undefined>(undefined);
  readonly control = new KnControl();
  readonly values: (number | undefined)[] = [];
}

describe('kn-number', () => {
  beforeEach(() => TestBed.configureTestingModule({ providers: [provideTranslateService({ lang: 'en' })] }));
  const field = page.getByLabelText('Workers');
  const open = () => TestBed.createComponent(NumberPage).componentInstance;

  it.each([
    ['12.5', 12.5],
    ['2e3', 23],
    ['1..5', 1.5],
    ['1.5.2', 1.52],
    ['--5', -5],
    ['1,5', 1.5],
    ['−5', -5],
    ['1,500', 1500],
    ['0,12', 0.12],
  ])('keeps out what would be no number: %s', async (keys, value) => {
    const { values } = open();
    await userEvent.type(field, keys);
    expect(values.at(-1)).toBe(value);
  });

  it.each([
    ['1.5', '2', false],
    ['1.5', '2.5', true],
    ['', '-3', false],
    ['', '2e3', true],
  ])(
    'with the text "%s" lets "%s" be pasted only if a number can come of it',
    async (text, added, isRefused) => {
      open().value.set(Number(text) || undefined);
      await expect.element(field).toHaveValue(Number(text) || null);
      const paste = new InputEvent('beforeinput', {
        inputType: 'insertFromPaste',
        data: added,
        cancelable: true,
      });
      field.element().dispatchEvent(paste);
      expect(paste.defaultPrevented).toBe(isRefused);
    },
  );

  it('never reports too many decimals, and takes them back when left', async () => {
    const { control, values } = open();
    await userEvent.type(field, '1.234');
    expect([control.value, values]).toEqual([1.234, [1, 1.2, 1.23]]);
    await userEvent.tab();
    await expect.element(field).toHaveValue(1.23);
    expect([control.value, values]).toEqual([1.23, [1, 1.2, 1.23]]);
  });

  it('leaves a saved answer as it is when it is only looked at', async () => {
    const { control, value, values } = open();
    value.set(1.2345);
    await expect.element(field).toHaveValue(1.2345);
    await userEvent.click(field);
    await userEvent.tab();
    expect([control.value, control.pristine, values]).toEqual([1.2345, true, []]);
  });

  it("lets the user type on while the page writes an older value back, and follows the page's value afterwards", async () => {
    const { value } = open();
    await userEvent.type(field, '12.');
    value.set(1);
    await new Promise(requestAnimationFrame);
    await userEvent.type(field, '5');
    await expect.element(field).toHaveValue(12.5);
    await userEvent.tab();
    value.set(3);
    await expect.element(field).toHaveValue(3);
  });

  it('keeps a text that is no number until it is put right, and the value with it', async () => {
    const { control, value, values } = open();
    value.set(7);
    await expect.element(field).toHaveValue(7);
    await userEvent.clear(field);
    await userEvent.type(field, '12345678901234567890');
    await userEvent.tab();
    await expect.element(page.getByText(CommonTK.NumberInvalidErrorMessage)).toBeVisible();
    expect([control.valid, values.at(-1)]).toEqual([false, 123456789012345]);
    await userEvent.type(field, '{Backspace>5/}');
    expect([control.valid, values.at(-1)]).toEqual([true, 123456789012345]);
    await userEvent.fill(field, '');
    await userEvent.type(field, '5-10');
    await userEvent.tab();
    expect([control.valid, control.value]).toEqual([false, 5]);
    await expect.element(field).toHaveValue(null);
  });

  it('forgets a lone minus, and takes the next one', async () => {
    const { values } = open();
    await userEvent.type(field, '-');
    await userEvent.tab();
    await userEvent.type(field, '-5');
    expect(values).toEqual([-5]);
  });

  it('is not counted down by scrolling', async () => {
    const { control } = open();
    await userEvent.type(field, '7');
    await userEvent.wheel(field, { direction: 'down' });
    expect(control.value).toBe(7);
  });
});
