/*
 * Turns options and the stored value into boxes, and ticks back into a value. The offered list
 * joins both: first the options, then stored items that match none. A change of a box finds its
 * entry there by index, builds the whole value anew in that order and sets it on the control. The
 * box is then ticked as the control has it, so the control has the last word.
 */
import { Component, ElementRef, computed, inject, input, linkedSignal, output } from '@angular/core';
import { LayoutDirection, isDictionary } from '@sdk';
import { ErrorLine } from '@library/controls/error/error-line';
import { KnControlValueAccessor, provideValueAccessor } from '@library/controls/kn-control-value-accessor';
import { NamePropertyPipe } from '@library/display/pipes/name-property-pipe';
import { Grid } from '@library/kit/grid/grid';
import { listOf } from '@library/foundation/records/list-of';
import { NameProperty } from '@library/foundation/records/name-of';
import { OfferedOption, offerOptions, valueOf } from '../offer-options';
import { RadioInputWrapper } from '../radio/radio-input-wrapper';

type Items = readonly unknown[];

/**
 * Numbers the instances, so that each group refers to a label id of its own on the page.
 */
let count = 0;

/** Some of a few options, each with a box to tick. */
@Component({
  selector: 'kn-multi-choice',
  imports: [ErrorLine, Grid, NamePropertyPipe, RadioInputWrapper],
  templateUrl: './multi-choice.html',
  styleUrl: './multi-choice.css',
  providers: [provideValueAccessor(() => MultiChoice)],
  host: {
    class: 'kn-input',
    role: 'group',
    '[attr.aria-labelledby]': 'label() ? labelId : null',
    '[class.error]': 'control.showError && !disabled',
    '[class.disabled]': 'disabled',
  },
})
export class MultiChoice extends KnControlValueAccessor<Items> {
  readonly name = input<string>();
  readonly label = input<string>();
  readonly nameProperty = input<NameProperty>('name');
  /** The property of an option that goes into the value; without it the option itself does. */
  readonly valueProperty = input('value');
  /** A stored record stands for the option that has the same value here. */
  readonly trackBy = input<string>();
  readonly maxLength = input<number | string | null>();
  readonly direction = input<LayoutDirection | `${LayoutDirection}` | null>();
  /**
   * Two columns when the input is not bound at all, but one when it is bound to null or undefined.
   */
  readonly columns = input(2, { transform: (columns?: number | string | null) => Number(columns ?? 1) });
  readonly rows = input<number | string | null>();
  readonly options = input<Items | null>();

  override readonly valueChange = output<Items | undefined>();

  protected readonly icon = { checked: 'checkboxTick', unchecked: 'checkbox' };
  protected readonly labelId = `kn-multi-choice-${count++}`;

  private readonly items = computed<Items>(() => listOf(this.value));
  private readonly answers = computed(() =>
    offerOptions(this.options() ?? [], this.items(), {
      valueProperty: this.valueProperty(),
      trackBy: this.trackBy(),
    }),
  );
  /** What is not offered can be taken back and, until the options change, given again. */
  private readonly unknown = linkedSignal({
    source: () => ({ options: this.options(), answers: this.answers() }),
    computation: ({ options, answers }, previous?: { source: { options?: Items | null }; value: Items }) => {
      const unknown = answers.filter(({ isUnknown }) => isUnknown).map(({ option }) => option);
      const known = previous?.source.options === options ? (previous?.value ?? []) : [];
      // Keeps the remembered items as long as they cover the present ones. If Thatcher is
      // unticked, no unknown item is left, the check holds for the empty list, and his box
      // remains. Options are compared by identity, so a new array with the same content starts
      // afresh.
      return unknown.every((item) => known.includes(item)) ? known : unknown;
    },
  });
  /**
   * The position in this list is what a box carries as its value, so the template has to draw the
   * boxes from it in the same order.
   */
  protected readonly offered = computed((): OfferedOption[] => [
    ...this.answers().filter(({ isUnknown }) => !isUnknown),
    ...this.unknown().map((option) => ({ option, isChosen: this.items().includes(option), isUnknown: true })),
  ]);
  /**
   * A limit given as text is read as a number, and without one the list is never full. Unknown
   * items that are still chosen count as well.
   */
  private readonly isFull = computed(
    () => this.offered().filter(({ isChosen }) => isChosen).length >= Number(this.maxLength() ?? Infinity),
  );
  /**
   * The first option speaks for all of them.
   */
  protected readonly hasContent = computed(() => !!contentOf(this.offered()[0]?.option));
  protected readonly contentOf = contentOf;

  constructor() {
    super();
    // Listeners of the template would have the form around the boxes drawn anew.
    const host: HTMLElement = inject(ElementRef).nativeElement;
    host.addEventListener('change', ({ target }) => this.toggle(target as HTMLInputElement));
    host.addEventListener('focusout', () => this.control.markAsTouched());
  }

  /**
   * A full list locks the unticked boxes and leaves the ticked ones free to be taken back.
   */
  protected isDisabled({ isChosen }: OfferedOption): boolean {
    return this.disabled || (this.isFull() && !isChosen);
  }

  private toggle(box: HTMLInputElement): void {
    const index = Number(box.value);
    // The browser has already changed the box, so its own state is taken for this entry and the
    // known state for the others. Filtering the offered list keeps the value in its order,
    // whatever the order of the clicks.
    const chosen = this.offered().filter(({ isChosen }, other) => (other === index ? box.checked : isChosen));
    this.control.markAsDirty();
    this.control.setValue(chosen.map((offered) => this.toItem(offered)));
    // The control may have refused it.
    box.checked = !!this.offered()[index]?.isChosen;
  }

  /**
   * An unknown item is already in its stored form and goes back untouched. An option without the
   * property stands for itself: { id: 1, name: 'Mason' } is stored whole while the property is
   * 'value'.
   */
  private toItem({ option, isUnknown }: OfferedOption): unknown {
    return isUnknown ? option : (valueOf(option, this.valueProperty()) ?? option);
  }
}

const contentOf = (option: unknown) =>
  isDictionary(option) ? (option['content'] as string | undefined) : undefined;
