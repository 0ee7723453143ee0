/*
 * Tries the base class of the inputs through a small sample input, first alone, then inside a
 * larger page, then in a form. The tests write from three sides: by typing in the browser, through
 * the bound properties of the input, and directly on its control. They then compare the control's
 * value, the changes reported by `valueChange`, the disabled states told to the subclass, and the
 * classes on the host. Most of them turn on which of these writes is reported and which control
 * the input holds at that moment.
 */
import { Component, output, signal, viewChild } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { AbstractControl, ReactiveFormsModule } from '@angular/forms';
import { page, userEvent } from 'vitest/browser';
import { ErrorLine } from './error/error-line';
import { KnControl } from './kn-control';
import { KnControlGroup } from './kn-control-group';
import { KnControlValueAccessor, provideValueAccessor } from './kn-control-value-accessor';
import { NativeControl } from './native-control';
import { ValueChangeListener } from './value-change-listener';

/** How an input is written: it declares what it adds, and its template reads getters and signals alone. */
@Component({
  selector: 'kn-sample',
  imports: [ErrorLine, NativeControl],
  template: `
    <input aria-label="Sample" [knControl]="control" />
    <kn-error [control]="control" />
  `,
  host: {
    '[class.focused]': 'field()?.focused() && !disabled',
    '[class.error]': 'control.showError && !disabled',
    '[class.disabled]': 'disabled',
    '[class.value]': '!!value',
  },
  providers: [provideValueAccessor(() => SampleInput)],
})
class SampleInput extends KnControlValueAccessor<unknown> {
  override readonly valueChange = output<unknown>();
  protected readonly field = viewChild(NativeControl);
  /**
   * Keeps the states in the order told. Tests read the last one, or expect none, because one
   * change may be told more than once.
   */
  readonly told: boolean[] = [];

  protected override onDisabledChanges(isDisabled: boolean): void {
    this.told.push(isDisabled);
  }
}

/**
 * Fails for any falsy value, so an emptied field breaks it just as null does. The markup in the
 * message must come out as plain words to be found by its text.
 */
const rule = (control: AbstractControl) => (control.value ? null : { message: 'Fill <b>this</b> in' });
const holding = (value: unknown) => new KnControl(rule, null, null, value);

function createInput() {
  const fixture = TestBed.createComponent(SampleInput);
  const reported: unknown[] = [];
  fixture.componentInstance.valueChange.subscribe((value) => reported.push(value));
  return { fixture, input: fixture.componentInstance, reported };
}

describe('An input', () => {
  it('edits its control, reports the change and shows what is wrong with it', async () => {
    const { fixture, input, reported } = createInput();
    input.control = holding('old');
    await fixture.whenStable();
    const field = page.getByLabelText('Sample');
    await expect.element(field).toHaveValue('old');

    await userEvent.fill(field, 'new');
    await fixture.whenStable();
    // Class names stand in the order in which they were added: `value` came with 'old', `focused`
    // with the typing.
    expect(fixture.nativeElement.className).toBe('value focused');
    expect([input.value, input.control.dirty, reported]).toEqual(['new', true, ['new']]);
    await userEvent.clear(field);
    await userEvent.tab();
    await expect.element(page.getByText('Fill this in')).toBeVisible();
    expect(fixture.nativeElement.className).toBe('error');

    input.control.setValue('written by a rule');
    await expect.element(field).toHaveValue('written by a rule');
    input.control.disable();
    await expect.element(field).toBeDisabled();
    expect(fixture.nativeElement.className).toBe('value disabled');
    // A write on the control is reported like typing, and '' stays '' because null alone becomes
    // undefined. Disabling emits the value too, but it equals the last one reported and is
    // dropped.
    expect(reported).toEqual(['new', '', 'written by a rule']);
  });

  it('reports a change between the rules of its control and those of the group', () => {
    const { input } = createInput();
    const log: string[] = [];
    const passAs = (name: string) => () => (log.push(name), null);
    const control = new KnControl(passAs('control'));
    new KnControlGroup({ control }, null, passAs('group'));
    input.control = control;
    input.valueChange.subscribe(() => log.push('report'));
    // Building the control and the group has already run their rules.
    log.length = 0;
    control.setValue('new');
    // The control's rule runs for the new value, the change is reported, and the rule runs again
    // in case a handler wrote something it reads. The group follows last, so it sees the outcome
    // of that second check.
    expect(log).toEqual(['control', 'report', 'control', 'group']);
  });

  it('takes a bound value silently', () => {
    const { input, reported } = createInput();
    input.value = { a: 1 };
    const bound = input.control.value;
    // Equal though not the same object: the setter returns early and the control keeps the first
    // one.
    input.value = { a: 1 };
    expect(input.control.value).toBe(bound);
    // Not silent, yet unreported, since it equals the copy kept when the value was bound.
    input.control.setValue({ a: 1 });
    expect(reported).toEqual([]);
    input.control.setValue(null);
    expect(reported).toEqual([undefined]);
  });

  it.each([0, false, '', 'text'])('reports that a saved %j was cleared', (saved) => {
    const { input, reported } = createInput();
    input.control = new KnControl(null, null, null, saved);
    // Changes nothing, as the control holds this value already. The value to compare with was
    // copied when the control was attached, so even 0, false and '' differ from the undefined that
    // follows.
    input.value = saved;
    input.control.setValue(null);
    expect(reported).toEqual([undefined]);
  });

  it('reports a value once that never equals itself', () => {
    const { input, reported } = createInput();
    // With the predicate always true, only the comparison with the rechecked value stops the
    // second event of a change. It has to treat NaN as equal to itself, or reporting and
    // rechecking would call each other without end.
    vi.spyOn(input as unknown as { valueEmitPredicate(): boolean }, 'valueEmitPredicate').mockReturnValue(
      true,
    );
    input.control.setValue({ amount: NaN });
    input.control.setValue(NaN);
    expect(reported).toEqual([{ amount: NaN }, NaN]);
  });

  it.each([
    [true, true],
    ['true', true],
    ['false', false],
    ['', false],
  ])('is disabled by %j: %s', (bound, disabled) => {
    const { input } = createInput();
    input.disabled = bound;
    // Binding false to an enabled input returns before anything is told, hence the fallback for an
    // empty list.
    expect([input.disabled, input.told.at(-1) ?? false]).toEqual([disabled, disabled]);
  });

  it('stays disabled while the host of its control is', () => {
    const { input } = createInput();
    input.control.component = { disabled: true };
    input.disabled = true;
    // The control is asked to enable but stays disabled because of its host. The input is told the
    // control's state after the call, not the value that was bound.
    input.disabled = false;
    expect([input.disabled, input.told.at(-1)]).toEqual([true, true]);
  });

  it('hands what was bound early to its first control, and nothing to the control of another record', () => {
    const { input } = createInput();
    const [first, second] = [holding('first'), holding('second')];
    // No control is bound yet, so this and the next line land on a private one. Its value and
    // disabled state move to `first`, as the private control is the one being replaced.
    input.value = 'early';
    input.disabled = true;
    input.control = first;
    expect([first.value, first.disabled]).toEqual(['early', true]);
    // Now `first` is replaced, which isn't private, so neither 'early' nor the disabled state
    // moves on.
    input.control = second;
    expect([second.value, second.disabled]).toEqual(['second', false]);
    // An undefined binding is ignored, and the input keeps the control it has.
    input.control = undefined;
    expect(input.control).toBe(second);
  });

  it('leaves a control for good when it gets another or ends', () => {
    const { fixture, input, reported } = createInput();
    const [first, second] = [holding(null), holding(null)];
    input.control = first;
    input.control = second;
    first.setValue('late');
    first.disable();
    // Ends the subscription to `second`, and with it the callback for its disabled state; `first`
    // lost both when `second` took over.
    fixture.destroy();
    second.setValue('late');
    second.disable();
    expect([reported, input.told]).toEqual([[], []]);
  });
});

describe('An input in a large page', () => {
  // The classes of an input's host are drawn with the component around it: there is one for each field.
  @Component({
    selector: 'kn-sample-field',
    imports: [SampleInput, ValueChangeListener],
    template: `<kn-sample [control]="control" [knValueChange]="keep" />`,
  })
  class Field {
    readonly control = holding(null);
    readonly keep = vi.fn();
  }

  @Component({ imports: [Field], template: `{{ draw() }} <kn-sample-field #field />` })
  class Page {
    /**
     * Called from the page's template, so every drawing of the page leaves a call.
     */
    readonly draw = vi.fn();
    readonly field = viewChild.required<Field>('field');
  }

  it('is edited without drawing the page anew', async () => {
    const fixture = TestBed.createComponent(Page);
    const { draw, field } = fixture.componentInstance;
    await fixture.whenStable();
    // Forgets the first drawing, so that what remains comes from the edit.
    draw.mockClear();
    await userEvent.fill(page.getByLabelText('Sample'), 'typed');
    await userEvent.tab();
    await fixture.whenStable();
    // Once, although checking the value again after the report makes the control emit a second
    // time.
    expect(field().keep).toHaveBeenCalledExactlyOnceWith('typed');
    expect(fixture.nativeElement.querySelector('kn-sample').className).toBe('value');
    expect(draw).not.toHaveBeenCalled();
  });
});

describe('An input in a form', () => {
  @Component({
    imports: [ReactiveFormsModule, SampleInput, ErrorLine],
    template: `
      <div [formGroup]="form()">
        <kn-sample formControlName="name" />
        <kn-error formControlName="other" />
      </div>
    `,
  })
  class Page {
    readonly form = signal(new KnControlGroup({ name: holding('first'), other: holding(null) }));
  }

  it('edits the control of its name, also after the form is replaced', async () => {
    const fixture = TestBed.createComponent(Page);
    const { form } = fixture.componentInstance;
    await fixture.whenStable();
    const field = page.getByLabelText('Sample');
    await expect.element(field).toHaveValue('first');
    const former = form();
    // `other` is empty and breaks the rule from the start; touching it is what brings the message
    // up.
    former.get('other')!.markAsTouched();
    await expect.element(page.getByText('Fill this in')).toBeVisible();

    form.set(new KnControlGroup({ name: holding('second'), other: holding('given') }));
    await expect.element(field).toHaveValue('second');
    await userEvent.fill(field, 'typed');
    // The input let go of the former control when the framework registered its callback anew, so
    // typing reaches the new form alone.
    expect([former.value.name, form().value.name]).toEqual(['first', 'typed']);
  });

  it('works alone, and says so, when the form has no control of its name', async () => {
    const error = vi.spyOn(console, 'error').mockReturnValue();
    @Component({
      imports: [ReactiveFormsModule, SampleInput],
      template: `<div [formGroup]="form"><kn-sample #input /></div>`,
    })
    class Incomplete {
      readonly form = new KnControlGroup({});
    }
    const fixture = TestBed.createComponent(Incomplete);
    const input = fixture.debugElement.query((element) => element.name === 'kn-sample')
      .componentInstance as SampleInput;
    // Set from code: in the template the name would also bring in the framework's own directive,
    // which throws when the control is missing.
    input.formControlName = 'missing';
    input.control.setValue('kept');
    expect(input.value).toBe('kept');
    // The name is looked up at the first use of `control`; the private control made then serves
    // the later reads, so the error isn't repeated.
    expect(error).toHaveBeenCalledExactlyOnceWith("Control not found for formControlName: 'missing'.");
    error.mockRestore();
  });
});
