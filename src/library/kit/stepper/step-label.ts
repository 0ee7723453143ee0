/*
 * Draws the button of one step from the signals of that step, and keeps no state of its own. It
 * doesn't navigate: the click bubbles to whoever placed the label.
 */
import { Component, computed, input } from '@angular/core';
import { Icon } from '../icon/icon';
import type { Step } from './step';

/** The number and the name of a step, and how it stands. */
@Component({
  selector: 'kn-step-label',
  imports: [Icon],
  template: `
    <button type="button" [attr.aria-current]="step().isActive() ? 'step' : null">
      <span class="badge" [class.kn-chosen]="step().isActive()">
        @switch (state()) {
          @case ('error') {
            !
          }
          @case ('done') {
            <kn-icon class="small" name="tick" />
          }
          @default {
            {{ step().index() + 1 }}
          }
        }
      </span>
      <span class="text">{{ step().label() }}</span>
    </button>
  `,
  styleUrl: './step-label.css',
  host: { '[class]': 'state()', '[class.active]': 'step().isActive()' },
})
export class StepLabel {
  readonly step = input.required<Step>();

  /**
   * Empty until the step is submitted, so an untouched step shows its number (index 2 as 3) and no
   * error, even if its control is invalid.
   */
  protected readonly state = computed(() => {
    if (!this.step().submitted()) return '';
    return this.step().isValid() ? 'done' : 'error';
  });
}
