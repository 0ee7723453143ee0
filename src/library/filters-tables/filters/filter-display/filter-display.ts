/*
 * Shows the set filters of a record as chips: first those that narrow nothing, then the applied
 * ones in the order of the manager's entries. Both kinds of removal end in change(), which edits
 * the shared record in place, raises the revision so that the template reads it again, and emits
 * the cleaned record.
 */
import {
  Component,
  ElementRef,
  Injector,
  afterNextRender,
  computed,
  inject,
  input,
  output,
  signal,
} from '@angular/core';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { FilterMode } from '@library/foundation/filters/filter-mode';
import { ChipRow } from '../chip-row/chip-row';
import type { FilterConfig, UnappliedFilter } from '../filter-config';
import { FilterEntry, FilterValue, FilterValues, isFilterSet } from '../filter-entry';
import { FilterWrapper } from '../filter-wrapper/filter-wrapper';

/** What the filters are set to, as chips that can be taken away. Changes the given record itself. */
@Component({
  selector: 'kn-filter-display',
  imports: [ChipRow, FilterWrapper],
  template: `
    @if (manager(); as manager) {
      @let unapplied = this.unapplied();
      @for (filter of unapplied.values(); track filter.identifier) {
        <kn-filter-chip-row class="x-small" [filter]="filter" />
      }
      @for (entry of manager.entries; track entry) {
        @let value = valueOf(entry);
        @if (isSet(value) && !unapplied.has(entry.identifier)) {
          <kn-filter
            class="x-small"
            [mode]="mode"
            [entry]="entry"
            [value]="value"
            (valueChange)="change(entry.identifier, $event)"
          />
        }
      }
    }
  `,
  host: { class: 'kn-sideways' },
  styles: `
    :host {
      --filter-display: contents;

      display: flex;
      flex-wrap: wrap;
      gap: 0.25rem;
    }

    :host(:empty) {
      display: none;
    }

    /* Where there is little room it belongs to the rows. */
    @media (width < 768px) or (height < 600px) {
      :host {
        --kn-chip-shrink: 0;

        flex-wrap: nowrap;
        scrollbar-width: thin;
      }
    }
  `,
})
export class FilterDisplay {
  readonly manager = input<FilterConfig | null>();
  readonly value = input<FilterValues | null>();
  readonly valueChange = output<FilterValues>();

  protected readonly mode = FilterMode.Display;
  protected readonly isSet = isFilterSet;

  /** The record doesn't say when it changes. */
  private readonly revision = signal(0);
  /**
   * Keyed by identifier because the template uses it twice: to draw these chips, and to skip the
   * same filters among the entries. It may use text, assigned further down, since a computed runs
   * only when it is read.
   */
  protected readonly unapplied = computed(() => {
    this.revision();
    const filters = this.manager()?.unappliedOf(this.value() ?? {}) ?? [];
    return new Map(filters.map((filter) => [filter.identifier, this.toChip(filter)]));
  });
  private readonly text = injectText();
  private readonly injector = inject(Injector);
  private readonly host: HTMLElement = inject(ElementRef).nativeElement;

  /**
   * Reading the revision ties the template to edits of the record, whose reference stays the same.
   */
  protected valueOf({ identifier }: FilterEntry): FilterValue | null | undefined {
    this.revision();
    return this.value()?.[identifier];
  }

  protected change(identifier: string, value: FilterValue | undefined): void {
    const values = this.value();
    const manager = this.manager();
    if (!values || !manager) return;
    // Must come before the chip disappears, while the pressed button can still be found.
    this.keepFocus();
    values[identifier] = value;
    this.revision.update((count) => count + 1);
    // Cleaning deletes the identifier that was just set to undefined and returns the same record,
    // so the parent receives the object it passed in.
    this.valueChange.emit(manager.clean(values));
  }

  /**
   * Builds the little that a chip row needs. Setting the value ignores what it is given and clears
   * the whole filter, as unread text has no parts to keep.
   */
  private toChip({ identifier, label, text }: UnappliedFilter) {
    const remark = this.text(CommonTK.FilterChipNotApplied);
    return {
      identifier,
      chips: () => [{ text: `${label}: ${text} (${remark})` }],
      value: { set: () => this.change(identifier, undefined) },
    };
  }

  /** The button that was pressed goes; the next one takes its place. */
  private keepFocus(): void {
    const buttons = () => [...this.host.querySelectorAll('button')];
    // With three buttons, pressing index 1 later focuses the former third, now at 1; pressing
    // index 2 finds nothing there and falls back to the last. If the focus is elsewhere, it is
    // left alone.
    const index = buttons().findIndex((button) => button === document.activeElement);
    if (index < 0) return;
    // The injector is passed along because this runs from an event, outside an injection context.
    afterNextRender(() => (buttons()[index] ?? buttons().at(-1))?.focus(), { injector: this.injector });
  }
}
