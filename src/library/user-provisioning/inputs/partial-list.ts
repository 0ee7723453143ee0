import { Directive, effect, input, untracked } from '@angular/core';
import { KnControl } from '@library/controls/kn-control';
import { KnControlValueAccessor } from '@library/controls/kn-control-value-accessor';

const silently = { emitEvent: false };

/**
 * An input for a list of names of which it shows only a part: what an identity provider has locked, or what cannot be
 * read, is set aside and stays in the value.
 */
@Directive()
export abstract class PartialList<Entry> extends KnControlValueAccessor<string[]> {
  readonly label = input<string>();

  /** What the user sees and changes; it is judged by what the whole list is. */
  protected readonly shown = new KnControl<Entry[]>(null, null, null, []);

  constructor() {
    super();
    effect(() => {
      const { control, disabled, shown } = this;
      const { submitted } = control;
      untracked(() => {
        if (disabled && shown.enabled) shown.disable(silently);
        if (!disabled && shown.disabled) shown.enable(silently);
        if (shown.submitted !== submitted) shown.setSubmitted(submitted);
      });
    });
  }

  protected abstract nameOf(entry: Entry): string;

  /** The value keeps what is none of these. */
  protected show(entries: Entry[]): void {
    const names = entries.map((entry) => this.nameOf(entry));
    const aside = (this.control.value ?? []).filter((name) => !names.includes(name));
    this.shown.setValidators(() => this.control.errors);
    this.shown.setValue(entries, silently);
    this.subscriptions.add(
      this.shown.valueChanges.subscribe((changed) => {
        const chosen = (changed ?? []).map((entry) => this.nameOf(entry));
        this.control.markAsDirty();
        this.control.setValue(this.join(aside, chosen));
        this.shown.updateValueAndValidity(silently);
      }),
    );
  }

  protected join(aside: string[], chosen: string[]): string[] {
    return [...aside, ...chosen];
  }
}
