import { NgTemplateOutlet } from '@angular/common';
import {
  Component,
  DestroyRef,
  computed,
  effect,
  inject,
  input,
  linkedSignal,
  output,
  signal,
  untracked,
} from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { Drawer } from '@library/kit/drawer/drawer';
import { Icon } from '@library/kit/icon/icon';
import { Panel } from '@library/kit/panel/panel';
import type { FilterConfig } from '../filter-config';
import type { FilterEntry, FilterValue, FilterValues } from '../filter-entry';
import { FilterWrapper } from '../filter-wrapper/filter-wrapper';

/** Milliseconds without a change that end the editing. */
const pause = 250;

/**
 * The editors of all filters. Each change goes into the given record at once; it is reported after a pause, or as soon
 * as the drawer around them closes.
 */
@Component({
  selector: 'kn-filter-inputs',
  imports: [FilterWrapper, Icon, NgTemplateOutlet, Panel, TranslatePipe],
  templateUrl: './filter-inputs.html',
  styleUrl: './filter-inputs.css',
})
export class FilterInputs {
  readonly manager = input<FilterConfig | null>();
  readonly value = input<FilterValues | null>();
  readonly valueChange = output<FilterValues>();

  protected readonly drawer = inject(Drawer, { optional: true });
  protected readonly keys = SharedTermsTK;
  protected readonly commonTK = CommonTK;

  /** Inputs are many and slow to draw: none before the drawer is opened, and they stay while it slides away. */
  protected readonly isShown = linkedSignal<boolean, boolean>({
    source: () => !this.drawer || this.drawer.open(),
    computation: (isOpen, previous) => isOpen || !!previous?.value,
  });

  /** The record doesn't say when it changes. */
  private readonly revision = signal(0);
  /** Nothing that an editor could show. */
  private readonly unapplied = computed(() => {
    this.revision();
    const filters = this.manager()?.unappliedOf(this.value() ?? {}) ?? [];
    return filters.map(({ identifier }) => identifier);
  });
  /** New editors hold no text that could not be read. */
  protected readonly clearings = signal(0);
  private editing?: ReturnType<typeof setTimeout>;
  /** The one that was edited, also when another has been given since. */
  private edited?: FilterValues;

  constructor() {
    // What stands in a drawer lives on while that is closed.
    effect(() => {
      if (this.drawer && !this.drawer.open()) untracked(() => this.report());
    });
    // Whoever has left the screen is somewhere else already: what was typed last must not follow.
    inject(DestroyRef).onDestroy(() => clearTimeout(this.editing));
  }

  protected valueOf({ identifier }: FilterEntry): FilterValue | null | undefined {
    return this.unapplied().includes(identifier) ? undefined : this.value()?.[identifier];
  }

  protected change({ identifier }: FilterEntry, value: FilterValue | undefined): void {
    this.edit((values) => (values[identifier] = value));
  }

  protected clearAll(): void {
    this.clearings.update((count) => count + 1);
    this.edit((values) => {
      for (const identifier of Object.keys(values)) values[identifier] = null;
    });
  }

  private edit(change: (values: FilterValues) => void): void {
    const values = this.value();
    if (!values) return;
    change(values);
    this.edited = values;
    this.revision.update((count) => count + 1);
    clearTimeout(this.editing);
    this.editing = setTimeout(() => this.report(), pause);
  }

  private report(): void {
    clearTimeout(this.editing);
    const values = this.edited;
    this.edited = undefined;
    if (values) this.valueChange.emit(this.manager()?.clean(values) ?? {});
  }
}
