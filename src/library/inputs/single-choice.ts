import { Directive, Input, computed, input, output, signal } from '@angular/core';
import { KnControlValueAccessor } from '@library/controls/kn-control-value-accessor';
import { isDictionary } from '@sdk';

let count = 0;

/** What the inputs that choose one of their options have in common. Options are the callers' own values. */
@Directive({
  host: {
    class: 'kn-input',
    '[class.error]': 'control.showError && !disabled',
    '[class.disabled]': 'disabled',
  },
})
export abstract class SingleChoice extends KnControlValueAccessor {
  readonly id = input<string>();
  readonly label = input<string>();
  /** The property of an option that names it. */
  readonly nameProperty = input('name');
  /** The property of an option that is the value, in place of the option. */
  readonly valueProperty = input<string>();
  /** A stored record stands for the option that has the same value here. */
  readonly trackBy = input<string>();

  override readonly valueChange = output<unknown>();

  /** Ties the label to what it names. */
  protected readonly fieldId = `kn-choice-${count++}`;
  private readonly offered = signal<readonly unknown[]>([]);
  private readonly match = computed(() => this.findOption(this.value));
  /** A value that is none of the options, such as one that is no longer offered: it stays until another is chosen. */
  readonly unmatchedValue = computed(() => (this.match() === undefined && this.value) || undefined);
  readonly choice = computed(() => this.match() ?? this.unmatchedValue());

  @Input()
  get options(): readonly unknown[] {
    return this.offered();
  }
  set options(options: readonly unknown[] | null | undefined) {
    this.offered.set(options ?? []);
  }

  choose(option: unknown): void {
    const property = this.valueProperty();
    this.control.markAsDirty();
    this.control.markAsTouched();
    this.control.setValue(property && isDictionary(option) ? option[property] : option);
  }

  private findOption(value: unknown): unknown {
    if (value === null || value === undefined) return undefined;
    const trackBy = this.trackBy();
    const valueProperty = this.valueProperty();
    const key = trackBy && read(value, trackBy);
    return this.options.find(
      (option) =>
        option === value ||
        (trackBy && isPresent(key) && read(option, trackBy) === key) ||
        (valueProperty && read(option, valueProperty) === value),
    );
  }
}

const isPresent = (value: unknown) => value !== null && value !== undefined;

const read = (record: unknown, property: string) => (record as Record<string, unknown> | null)?.[property];
