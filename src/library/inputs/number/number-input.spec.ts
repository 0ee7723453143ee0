/*
 * Types into the number field in a real browser and compares three things that may differ: the
 * text shown, the control's value and its validity. Text that can't be read stays in the field and
 * makes the control invalid, while the last good value is kept. Tidying and the error message wait
 * until the field is left. Other cases write values from the page or the control, to see whether
 * the text or the value gives way.
 */
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { KnControl } from '@library/controls/kn-control';
import { DeviceService } from '@library/foundation/device/device-service';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { writeNumbersIn } from '@library/foundation/number-text';
import { page, userEvent } from 'vitest/browser';
import { NumberInput } from './number-input';

/**
 * The button gives the Tab key somewhere to go, so that the field is really left.
 */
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
  /**
   * Collects what the field emits; a value written by the page should not turn up here.
   */
  readonly values: (number | undefined)[] = [];
}

/**
 * Each branch makes an input of its own on the same control, so switching destroys one and creates
 * the other.
 */
@Component({
  selector: 'kn-turned-page',
  imports: [NumberInput],
  template: `
    @if (isWide()) {
      <kn-number label="Workers" precision="2" [control]="control" />
    } @else {
      <p><kn-number label="Workers" precision="2" [control]="control" /></p>
    }
  `,
})
class TurnedPage {
  readonly isWide = signal(false);
  readonly control = new KnControl();
}

describe('kn-number', () => {
  beforeEach(() => TestBed.configureTestingModule({ providers: [provideTranslateService({ lang: 'en' })] }));
  const field = page.getByLabelText('Workers');
  const open = () => TestBed.createComponent(NumberPage).componentInstance;

  it('keeps what can’t be read when another view takes its place, as on a phone that is turned', async () => {
    const { control, isWide } = TestBed.createComponent(TurnedPage).componentInstance;
    await userEvent.type(field, '1.005');
    isWide.set(true);
    // Until the old input is gone, the label could match two fields.
    await expect.poll(() => document.querySelector('p input')).toBeNull();
    await expect.element(field).toHaveValue('1.005');
    expect(control.valid).toBe(false);
    await userEvent.fill(field, '1.05');
    expect([control.value, control.valid]).toEqual([1.05, true]);
  });

  // The keys come one by one here. Letters and doubled signs drop out, so 2e3 becomes 23; a comma
  // can mark decimals, as in 1,50, or groups, as in 1,500,000; and the sixth case has a
  // typographic minus.
  it.each([
    ['12.5', 12.5, '12.5'],
    ['2e3', 23, '23'],
    ['1..5', 1.5, '1.5'],
    ['--5', -5, '-5'],
    ['1,50', 1.5, '1.50'],
    ['−5', -5, '-5'],
    ['1,500,000', 1500000, '1500000'],
  ])('reads "%s" as %s, and shows it as "%s" when left', async (keys, value, shown) => {
    const { control } = open();
    await userEvent.type(field, keys);
    // The value is there while typing; the text is not tidied before the field is left.
    expect(control.value).toBe(value);
    await userEvent.tab();
    await expect.element(field).toHaveValue(shown);
    expect([control.value, control.valid]).toEqual([value, true]);
  });

  it('is written with the decimal point of the language', async () => {
    writeNumbersIn('it');
    // The setting outlives the test, so it is put back even if an expectation fails.
    onTestFinished(() => writeNumbersIn('en'));
    const { control, value } = open();
    value.set(-7.25);
    await expect.element(field).toHaveValue('-7,25');
    // Selects the old text first, so the new one replaces it. It is typed with a point and shown
    // with a comma.
    await userEvent.type(field, '{Control>}a{/Control}-3.5');
    await userEvent.tab();
    await expect.element(field).toHaveValue('-3,5');
    expect(control.value).toBe(-3.5);
  });

  // Unlike the typed cases, these texts are put in as a whole. The last has 20 digits, more than a
  // JavaScript number can hold exactly.
  it.each(['1.234', '1.5.2', '12 kg', '5-10', '12345678901234567890'])(
    'keeps "%s" to be put right, and the value beside it',
    async (text) => {
      const { control, value, values } = open();
      value.set(7);
      await expect.element(field).toHaveValue('7');
      await userEvent.fill(field, text);
      await userEvent.tab();
      await expect.element(page.getByText(CommonTK.NumberInvalidErrorMessage)).toBeVisible();
      await expect.element(field).toHaveValue(text);
      // The 7 stays beside the wrong text, and nothing is emitted for it.
      expect([control.valid, control.value, values]).toEqual([false, 7, []]);
      await userEvent.fill(field, '8');
      expect([control.valid, control.value, values]).toEqual([true, 8, [8]]);
    },
  );

  it('says nothing of a minus before the field is left without a digit', async () => {
    const { control } = open();
    await userEvent.type(field, '-');
    // A lone minus may be the start of a number, so it is no error until the field is left.
    expect(control.valid).toBe(true);
    await userEvent.tab();
    await expect.element(page.getByText(CommonTK.NumberInvalidErrorMessage)).toBeVisible();
    await expect.element(field).toHaveValue('-');
    // Goes on after the minus that was kept, which makes it -5.
    await userEvent.type(field, '5');
    expect([control.valid, control.value]).toEqual([true, -5]);
  });

  it('says nothing of half a number, also in a field that was left before', async () => {
    const { control } = open();
    await userEvent.type(field, '7{Tab}');
    await userEvent.fill(field, '1,500,0');
    // The control is invalid at once, so a form can't take half a number, but the message is held
    // back while the field has the focus, even though it was touched before.
    expect([control.valid, control.showError]).toEqual([false, false]);
    await userEvent.keyboard('00');
    expect(control.value).toBe(1500000);
    // A comma at the end is half a number again, and now the field is left with it.
    await userEvent.keyboard(',{Tab}');
    await expect.element(page.getByText(CommonTK.NumberInvalidErrorMessage)).toBeVisible();
  });

  it('gives an unreadable text up for a number from elsewhere', async () => {
    const { control } = open();
    await userEvent.fill(field, '12 kg');
    await userEvent.tab();
    control.setValue(3);
    await expect.element(field).toHaveValue('3');
    expect(control.valid).toBe(true);
  });

  it('is right again when it was disabled with a text that is none', async () => {
    const { control, value } = open();
    value.set(7);
    await userEvent.fill(field, '12 kg');
    // A disabled field can't be put right by the user, so the text is given up for the value 7.
    control.disable();
    await expect.element(field).toHaveValue('7');
    control.enable();
    expect(control.valid).toBe(true);
  });

  it('is counted by the arrow keys', async () => {
    const { values } = open();
    await userEvent.type(field, '1.5{ArrowDown}{ArrowDown}{ArrowUp}');
    // Typing gives 1 and 1.5, with nothing new for the point between them; the arrows then go down
    // to 0.5 and -0.5 and up to 0.5.
    expect(values).toEqual([1, 1.5, 0.5, -0.5, 0.5]);
    // Undo takes back the last arrow step alone, from 0.5 to -0.5.
    await userEvent.keyboard('{Control>}z{/Control}');
    expect(values.at(-1)).toBe(-0.5);
  });

  it('leaves a saved answer as it is when it is only looked at', async () => {
    const { control, value, values } = open();
    // Has more decimals than the precision of 2. Merely entering and leaving the field must
    // neither round it nor make the control dirty.
    value.set(1.2345);
    await expect.element(field).toHaveValue('1.2345');
    await userEvent.click(field);
    await userEvent.tab();
    expect([control.value, control.pristine, values]).toEqual([1.2345, true, []]);
  });

  it("lets the user type on while the page writes an older value back, and follows the page's value afterwards", async () => {
    const { value } = open();
    await userEvent.type(field, '12.');
    // The page is one step behind: the text already says 12. while it writes 1.
    value.set(1);
    // Gives the older value a frame to reach the field before the next key, otherwise the test
    // could pass without meeting it.
    await new Promise(requestAnimationFrame);
    await userEvent.type(field, '5');
    await expect.element(field).toHaveValue('12.5');
    await userEvent.tab();
    value.set(3);
    await expect.element(field).toHaveValue('3');
  });

  it('gets its minus from a key of its own where the keypad has none', async () => {
    // Stands for a device with a keypad of its own, which is when the ± key is shown.
    TestBed.overrideProvider(DeviceService, { useValue: { useNativeInput: () => true } });
    const { control } = open();
    await userEvent.type(field, '33.8');
    await page.getByRole('button', { name: '±' }).click();
    await expect.element(field).toHaveFocus();
    // The 6 lands behind 33.8, so the caret has to survive both the click on the key and the
    // change of the text.
    await userEvent.keyboard('6');
    expect(control.value).toBe(-33.86);
    // Puts the caret in front of the minus. Once that is taken away, the 1 goes before 33.86 and
    // makes 133.86.
    await userEvent.keyboard('{Home}');
    await page.getByRole('button', { name: '±' }).click();
    await userEvent.keyboard('1');
    expect(control.value).toBe(133.86);
  });

  it('is not counted down by scrolling', async () => {
    const { control } = open();
    await userEvent.type(field, '7');
    // Browsers can step a focused number field with the wheel, which would change an answer while
    // the page is scrolled.
    await userEvent.wheel(field, { direction: 'down' });
    expect(control.value).toBe(7);
  });
});
