import {
  Component,
  ElementRef,
  Injector,
  afterNextRender,
  inject,
  input,
  output,
  signal,
} from '@angular/core';
import { FilterMode } from '@library/foundation/filters/filter-mode';
import type { FilterConfig } from '../filter-config';
import { FilterEntry, FilterValue, FilterValues, isFilterSet } from '../filter-entry';
import { FilterWrapper } from '../filter-wrapper/filter-wrapper';

/** What the filters are set to, as chips that can be taken away. Changes the given record itself. */
@Component({
  selector: 'kn-filter-display',
  imports: [FilterWrapper],
  template: `
    @if (manager(); as manager) {
      @for (entry of manager.entries; track entry) {
        @let value = valueOf(entry);
        @if (isSet(value)) {
          <kn-filter
            class="x-small"
            [mode]="mode"
            [entry]="entry"
            [value]="value"
            (valueChange)="change(entry, $event)"
          />
        }
      }
    }
  `,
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
  private readonly injector = inject(Injector);
  private readonly host: HTMLElement = inject(ElementRef).nativeElement;

  protected valueOf({ identifier }: FilterEntry): FilterValue | null | undefined {
    this.revision();
    return this.value()?.[identifier];
  }

  protected change({ identifier }: FilterEntry, value: FilterValue | undefined): void {
    const values = this.value();
    const manager = this.manager();
    if (!values || !manager) return;
    this.keepFocus();
    values[identifier] = value;
    this.revision.update((count) => count + 1);
    this.valueChange.emit(manager.clean(values));
  }

  /** The button that was pressed goes; the next one takes its place. */
  private keepFocus(): void {
    const buttons = () => [...this.host.querySelectorAll('button')];
    const index = buttons().findIndex((button) => button === document.activeElement);
    if (index < 0) return;
    afterNextRender(() => (buttons()[index] ?? buttons().at(-1))?.focus(), { injector: this.injector });
  }
}
