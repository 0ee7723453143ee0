import { Directive, Input, computed, input, output, signal } from '@angular/core';
import { KnControlValueAccessor } from '@library/controls/kn-control-value-accessor';
import { offerOptions, valueOf } from './offer-options';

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
  private readonly latestOptions = signal<readonly unknown[]>([]);
  /** Not each time that its control is touched or checked: there may be ten thousand options. */
  private readonly stored = computed(() => this.value);
  /** A value that is no longer offered stays until another is chosen. */
  readonly offered = computed(() =>
    offerOptions(this.options, [this.stored()], {
      valueProperty: this.valueProperty(),
      trackBy: this.trackBy(),
    }),
  );
  readonly choice = computed(() => this.offered().find(({ isChosen }) => isChosen));

  @Input()
  get options(): readonly unknown[] {
    return this.latestOptions();
  }
  set options(options: readonly unknown[] | null | undefined) {
    this.latestOptions.set(options ?? []);
  }

  choose(option: unknown): void {
    this.control.markAsDirty();
    this.control.markAsTouched();
    this.control.setValue(valueOf(option, this.valueProperty()));
  }
}
