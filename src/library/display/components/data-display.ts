/*
 * Runs a value through the nearest registry in a fixed order: the value is transformed first, then
 * the component is looked up for the result, and that same result becomes the component's input.
 * Looking up the untransformed value could pick a component that doesn't accept what it is given.
 */
import { NgComponentOutlet } from '@angular/common';
import { Component, computed, input } from '@angular/core';
import { DataDisplayValue } from '@library/data/display/data-display-value';
import { injectDataDisplayRegistry } from './kn-data-display-component-registry';

/** Shows one display value with the component that the nearest registry chooses for it. */
@Component({
  selector: 'kn-data-display',
  imports: [NgComponentOutlet],
  template: `
    @if (shown(); as shown) {
      <ng-container *ngComponentOutlet="shown.component; inputs: shown.inputs" />
    }
  `,
  styles: ':host { display: block; min-width: 0; }',
})
export class DataDisplay {
  readonly data = input<DataDisplayValue | null>();

  private readonly registry = injectDataDisplayRegistry();

  protected readonly shown = computed(() => {
    const data = this.registry.preDataTransform(this.data());
    const component = this.registry.get(data);
    // Without a component this is undefined and the template renders nothing. While the component
    // type stays the same, the outlet keeps the instance and only updates its inputs.
    return component && { component, inputs: { data } };
  });
}
