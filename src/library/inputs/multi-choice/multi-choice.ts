import { Component, ElementRef, computed, inject, input, linkedSignal, output } from '@angular/core';
import { LayoutDirection, isDictionary, isNotNull } from '@sdk';
import { ErrorLine } from '@library/controls/error/error-line';
import { KnControlValueAccessor, provideValueAccessor } from '@library/controls/kn-control-value-accessor';
import { NamePropertyPipe } from '@library/display/pipes/name-property-pipe';
import { Grid } from '@library/kit/grid/grid';
import { listOf } from '@library/foundation/records/list-of';
import { NameProperty } from '@library/foundation/records/name-of';
import { RadioInputWrapper } from '../radio/radio-input-wrapper';

type Items = readonly unknown[];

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
  readonly columns = input(2, { transform: (columns?: number | string | null) => Number(columns ?? 1) });
  readonly rows = input<number | string | null>();
  readonly options = input<Items | null>();

  override readonly valueChange = output<Items | undefined>();

  protected readonly icon = { checked: 'checkboxTick', unchecked: 'checkbox' };
  protected readonly labelId = `kn-multi-choice-${count++}`;

  private readonly items = computed<Items>(() => listOf(this.value));
  /** Without options, those that were stored can be taken back and given again. */
  protected readonly offered = linkedSignal({
    source: () => ({ options: this.options() ?? [], items: this.items() }),
    computation: ({ options, items }, previous?: { source: { options: Items }; value: Items }): Items => {
      if (options.length) return options;
      const known = previous?.source.options.length ? [] : (previous?.value ?? []);
      return items.every((item) => known.includes(item)) ? known : items;
    },
  });
  protected readonly chosen = computed(() =>
    this.offered().filter((option) => this.items().some((item) => this.isSame(option, item))),
  );
  private readonly isFull = computed(() => this.chosen().length >= Number(this.maxLength() ?? Infinity));
  protected readonly hasContent = computed(() => !!contentOf(this.offered()[0]));
  protected readonly contentOf = contentOf;

  constructor() {
    super();
    // Listeners of the template would have the form around the boxes drawn anew.
    const host: HTMLElement = inject(ElementRef).nativeElement;
    host.addEventListener('change', ({ target }) => this.toggle(target as HTMLInputElement));
    host.addEventListener('focusout', () => this.control.markAsTouched());
  }

  protected isDisabled(option: unknown): boolean {
    return this.disabled || (this.isFull() && !this.chosen().includes(option));
  }

  private toggle(box: HTMLInputElement): void {
    const option = this.offered()[Number(box.value)];
    const chosen = this.offered().filter((other) =>
      other === option ? box.checked : this.chosen().includes(other),
    );
    this.control.markAsDirty();
    this.control.setValue([...chosen.map((other) => this.toItem(other)), ...this.unknownItems()]);
    // The control may have refused it.
    box.checked = this.chosen().includes(option);
  }

  /** What is no longer offered stays chosen. */
  private unknownItems(): Items {
    return this.items().filter((item) => !this.offered().some((option) => this.isSame(option, item)));
  }

  private toItem(option: unknown): unknown {
    return isDictionary(option) ? (option[this.valueProperty()] ?? option) : option;
  }

  private isSame(option: unknown, item: unknown): boolean {
    if (option === item) return true;
    if (!isDictionary(option)) return false;
    const trackBy = this.trackBy();
    const key = trackBy ? option[trackBy] : undefined;
    return (
      option[this.valueProperty()] === item ||
      (isNotNull(key) && isDictionary(item) && item[trackBy!] === key)
    );
  }
}

const contentOf = (option: unknown) =>
  isDictionary(option) ? (option['content'] as string | undefined) : undefined;
