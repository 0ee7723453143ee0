/*
 * Tests the one-line text inputs and, where they share behaviour, the textarea, in a real browser
 * with real typing, clicks and pastes. TextPage holds two fields: the first is joined to a control
 * with a rule and a limit, the second only stands beside it for comparison. Tests of several
 * classes create the component directly and bind its inputs through the fixture. Much of what is
 * checked happens when a field is left, so the order of typing, Tab and expectation matters.
 */
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { KnControl } from '@library/controls/kn-control';
import { ValidatorFunctions } from '@library/foundation/validators/validator-functions';
import { ToastService } from '@library/kit/toast/toast.service';
import { provideTranslateService } from '@ngx-translate/core';
import { page, userEvent } from 'vitest/browser';
import { TextLike } from '../text-like';
import { Textarea } from '../textarea/textarea';
import { Email } from './email';
import { Phone } from './phone';
import { Text } from './text';
import { Url } from './url';

@Component({
  selector: 'kn-text-page',
  imports: [Text],
  template: `
    <kn-text
      label="Site"
      [control]="control"
      [maxLength]="5"
      [disabled]="disabled()"
      (valueChange)="values.push($event)"
    />
    <kn-text name="other" />
  `,
})
class TextPage {
  /**
   * An empty value breaks the rule, so the control is invalid from the start, before any message
   * may show.
   */
  readonly control = new KnControl((control) => (control.value ? null : { message: 'Name the site' }));
  readonly disabled = signal(false);
  readonly values: (string | undefined)[] = [];
}

describe('kn-text', () => {
  function open() {
    const fixture = TestBed.createComponent(TextPage);
    const host = fixture.nativeElement.querySelector('kn-text') as HTMLElement;
    // The page returned here is the component. A test that unpacks it under this name hides the
    // browser's page there and has to go by field.
    return { page: fixture.componentInstance, host, field: page.getByLabelText('Site') };
  }

  it('writes what is typed into its control and reports it', async () => {
    const { page, host, field } = open();
    await userEvent.type(field, 'Harbour');
    // The limit is 5, so of the seven letters typed the last two are dropped.
    expect(page.control.value).toBe('Harbo');
    expect(page.values.at(-1)).toBe('Harbo');
    await expect.poll(() => host.className).toContain('focused value');
    await userEvent.clear(field);
    expect(page.values.at(-1)).toBe('');
  });

  // The number is the count of toasts expected with a limit of 5: four letters fit, five fit once
  // the line break behind them is not counted, and thirteen characters do not.
  it.each([
    ['dock', 0],
    ['docks\r\n', 0],
    ['North harbour', 1],
  ])('says so when of "%s" only a part can be pasted', async (text, warnings) => {
    // This has to come before open(), as TestBed takes no more providers once it has created a
    // component.
    TestBed.configureTestingModule({ providers: [provideTranslateService()] });
    const { field } = open();
    await userEvent.type(field, 'North');
    // The double click selects the word, so the paste would replace all five letters. Without it
    // the field would be full and even "dock" would not fit.
    await userEvent.dblClick(field);
    const clipboardData = new DataTransfer();
    clipboardData.setData('text/plain', text);
    // A dispatched paste event inserts nothing by itself; what the test sees is the work of the
    // listeners alone.
    field.element().dispatchEvent(new ClipboardEvent('paste', { clipboardData }));
    expect(TestBed.inject(ToastService).toasts()).toHaveLength(warnings);
  });

  // The cases reach the trimming by each of its conditions: the inputmode 'email', as a default or
  // as a bound input, and a control that a rule against blanks makes invalid.
  it.each([
    [Email, {}],
    [Text, { inputmode: 'email' }],
    [Text, { control: new KnControl(ValidatorFunctions.noWhiteSpaces('No blanks')) }],
  ])(
    'keeps an address as it was typed, without the blank that a keyboard puts behind it (%o)',
    async (type, inputs) => {
      const fixture = TestBed.createComponent<Text>(type);
      Object.entries(inputs).forEach((input) => fixture.componentRef.setInput(...input));
      onTestFinished(() => fixture.nativeElement.remove());
      const field = page.getByRole('textbox');
      await userEvent.type(field, 'anna@почта.рф ');
      // The blank is still there because the trimming waits for the change event, which the
      // browser sends when the Tab below leaves the field.
      expect(fixture.componentInstance.value).toBe('anna@почта.рф ');
      await userEvent.tab();
      expect(fixture.componentInstance.value).toBe('anna@почта.рф');
      await expect.element(field).toHaveValue('anna@почта.рф');
    },
  );

  it('shows what code writes, whole', async () => {
    const { page, field } = open();
    // Thirteen characters against a limit of 5: the limit holds for what a user enters, not for a
    // value that code sets.
    page.control.setValue('North harbour');
    await expect.element(field).toHaveValue('North harbour');
  });

  it('tells what is wrong only after a visit, and never while disabled', async () => {
    const {
      page: { disabled },
      host,
      field,
    } = open();
    // Waits until the page is drawn; before that the message would be absent in any case.
    await expect.element(field).toBeVisible();
    expect(host.textContent).not.toContain('Name the site');
    await userEvent.click(field);
    await userEvent.tab();
    await expect.element(page.getByText('Name the site')).toBeVisible();
    await expect.element(field).toHaveAccessibleDescription('Name the site');
    expect(host.className).toContain('error');
    disabled.set(true);
    await expect.element(field).toBeDisabled();
    // The value is still empty here, so it is the disabling alone that takes the message away.
    await expect.element(field).not.toHaveAccessibleDescription();
    expect(host.className).not.toContain('error');
  });

  it('keeps the browser from offering stored entries', async () => {
    await expect.element(open().field).toBeVisible();
    const [one, other] = [...document.querySelectorAll('input')].map((input) =>
      input.getAttribute('autocomplete'),
    );
    // The name is made of up to sixteen base 36 digits of a random number. Their count varies, so
    // the pattern asks for no fixed length.
    expect(one).toMatch(/^[a-z0-9]{1,16}$/);
    expect(one).not.toBe(other);
  });

  // Each answer holds something that a native field or the trimming could change: blanks at the
  // ends, line breaks in a one-line field, or "\r\n", which a textarea gives back as "\n".
  it.each([
    [Text, ' two\r\nlines '],
    [Email, ' Site@Bücher.example '],
    [Url, ' korvane.example/a b '],
    [Phone, '+39 06-555 0100 '],
    [Textarea, 'two\r\nlines\n'],
  ])('leaves a saved answer as it is when it is only looked at (%o)', async (input, answer) => {
    const fixture = TestBed.createComponent<TextLike>(input);
    onTestFinished(() => fixture.nativeElement.remove());
    const control = new KnControl(null, null, null, answer);
    const changes = vi.fn();
    control.valueChanges.subscribe(changes);
    fixture.componentRef.setInput('control', control);
    await fixture.whenStable();
    await userEvent.click(page.getByRole('textbox'));
    await userEvent.tab();
    expect(control.touched).toBe(true);
    expect(control.value).toBe(answer);
    // Writing the same answer once more would pass the comparison above, so the test also asks
    // that nothing was emitted.
    expect(changes).not.toHaveBeenCalled();
  });
});
