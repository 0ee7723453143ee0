/*
 * Draws one filter by creating the component that the registry holds for its type. The component
 * is chosen once, on init; afterwards entry, mode and value flow down through bindings, and
 * changes come back through the output. The wrapper stores no value itself, so its parent has to
 * pass the changed one in again.
 */
import {
  Component,
  OnInit,
  ViewContainerRef,
  inject,
  input,
  inputBinding,
  output,
  outputBinding,
  viewChild,
} from '@angular/core';
import { FilterMode } from '@library/foundation/filters/filter-mode';
import type { FilterEntry, FilterValue } from '../filter-entry';
import { FilterRegistry } from '../filter-registry';
import { KnFilterRegistry } from '../kn-filter-registry';

/** One filter, drawn by the component that is registered for its type. */
@Component({
  selector: 'kn-filter',
  template: `<ng-container #place />`,
  styles: `
    :host {
      display: contents;
    }
  `,
})
export class FilterWrapper implements OnInit {
  readonly entry = input.required<FilterEntry>();
  readonly mode = input(FilterMode.Input);
  readonly value = input<FilterValue | null>();
  readonly valueChange = output<FilterValue | undefined>();

  // The inputs of all types load with the first filter that is shown.
  private readonly registry = inject(FilterRegistry, { optional: true }) ?? new KnFilterRegistry();
  /**
   * Stands outside any block of the template, so it is already there in ngOnInit. The new
   * component is inserted beside this anchor.
   */
  private readonly place = viewChild.required('place', { read: ViewContainerRef });

  ngOnInit(): void {
    const component = this.registry.get(this.entry());
    if (!component) {
      const { identifier } = this.entry();
      console.warn(`FilterWrapperComponent - no component available for entry '${identifier}'`);
      return;
    }
    // The bindings receive the signals themselves and not their present values, which keeps the
    // component up to date after its creation.
    this.place().createComponent(component, {
      bindings: [
        inputBinding('entry', this.entry),
        inputBinding('mode', this.mode),
        inputBinding('value', this.value),
        outputBinding<FilterValue | undefined>('valueChange', (value) => this.valueChange.emit(value)),
      ],
    });
  }
}
