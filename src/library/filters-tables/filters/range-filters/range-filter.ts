/*
 * Holds what range filters share, whatever their bounds are. Both ends edit the one range value
 * through `with`, and each set end has a chip of its own. A subclass supplies textOf, which also
 * decides whether an end counts as open.
 */
import { Directive, computed, inputBinding, outputBinding } from '@angular/core';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { FieldType, ZonedDateTime } from '@sdk';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { FilterChip, FilterComponent } from '../filter-component';
import type { FilterRange } from '../filter-entry';
import { filterTypes } from '../filter-types';

/**
 * Shared by the instances, so that each gets a labelId of its own on the page.
 */
let count = 0;

/** Filters by a range, of which one end may be open. */
@Directive()
export abstract class RangeFilter<Bound extends string | number | ZonedDateTime> extends FilterComponent<
  FilterRange<Bound>
> {
  private readonly text = injectText();

  readonly chips = computed((): FilterChip<FilterRange<Bound>>[] =>
    this.ends.flatMap(({ key, sign }) => {
      const text = this.textOf(this.value()?.[key]);
      const word = this.text(sign);
      // `rest` is the range without this end, so from 5 to 10 the chip for 5 leaves up to 10.
      return text ? [{ text: `${this.label()} ${word} ${text}`, rest: this.with(key, undefined) }] : [];
    }),
  );

  protected readonly inputType = computed(() => {
    const { type, inputType } = this.entry() ?? {};
    // The entry's own input type wins over that of its filter type, and Date serves while there is
    // no entry.
    return inputType ?? (type && filterTypes[type].input) ?? FieldType.Date;
  });
  /** Both ends have room on one line of a phone. */
  protected readonly isShort = computed(() => [FieldType.Number, FieldType.Time].includes(this.inputType()));
  protected readonly labelId = `kn-range-filter-${count++}`;
  protected readonly ends = [
    {
      key: 'from',
      sign: CommonTK.FilterChipFrom,
      label: CommonTK.FilterFromLabel,
      link: this.linkTo('from'),
    },
    { key: 'to', sign: CommonTK.FilterChipTo, label: CommonTK.FilterToLabel, link: this.linkTo('to') },
  ] as const;

  /** Nothing for an end that is open. */
  protected abstract textOf(bound: Bound | null | undefined): string | undefined;

  private linkTo(key: keyof FilterRange<Bound>) {
    return {
      bindings: [
        inputBinding('value', () => this.value()?.[key]),
        outputBinding<Bound | undefined>('valueChange', (bound) => this.value.set(this.with(key, bound))),
      ],
    };
  }

  private with(key: keyof FilterRange<Bound>, bound: Bound | undefined): FilterRange<Bound> | undefined {
    const range = { ...this.value(), [key]: bound };
    // Asks textOf, as the chips do. A range with no text at either end becomes undefined, so no
    // empty range object is left as a value.
    const isSet = this.textOf(range.from) || this.textOf(range.to);
    return isSet ? range : undefined;
  }
}
