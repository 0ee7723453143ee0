import { Component, ElementRef, afterRenderEffect, input, output, viewChild } from '@angular/core';
import { Icon } from '@library/kit/icon/icon';

export interface StepOption {
  value: number;
  name: string | number;
}

/** A value between two arrows; a press on the value itself lists what can be chosen. */
@Component({
  selector: 'kn-step-select',
  imports: [Icon],
  templateUrl: './step-select.html',
  styleUrl: './step-select.css',
})
export class StepSelect {
  readonly label = input.required<string>();
  readonly text = input.required<string | number>();
  readonly options = input.required<readonly StepOption[]>();
  readonly value = input.required<number>();

  readonly chosen = output<number>();
  /** 1 for the next value, -1 for the one before. */
  readonly stepped = output<1 | -1>();

  private readonly list = viewChild.required<ElementRef<HTMLSelectElement>>('list');

  constructor() {
    // A value between the options chooses none of them: the browser would take the first, and then never report it.
    afterRenderEffect(() => {
      this.list().nativeElement.selectedIndex = this.options().findIndex(
        ({ value }) => value === this.value(),
      );
    });
  }
}
