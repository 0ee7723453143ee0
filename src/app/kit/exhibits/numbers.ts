/*
 * Shows the inputs for numbers, costs and ranges in their empty, filled, wrong, disabled and
 * styled states. The values are fixed in the template, apart from one control that the class
 * creates and marks as touched.
 */
import { Component } from '@angular/core';
import { KnControl } from '@library/controls/kn-control';
import { Cost } from '@library/inputs/cost/cost';
import { NumberInput } from '@library/inputs/number/number-input';
import { Slider } from '@library/inputs/slider/slider';

/**
 * Numbers are bound in brackets, because a plain attribute would pass a string. The floating
 * number appears both empty and with 0, to show that zero counts as a value. In the cost with
 * another currency, the suffix, the currency and the value all name CHF and should be changed
 * together.
 */
@Component({
  selector: 'kv-numbers-exhibit',
  imports: [Cost, NumberInput, Slider],
  template: `
    <div class="columns">
      <kn-number label="Workers on site" placeholder="How many?" />
      <kn-number label="Two decimals" precision="2" [value]="12.5" />
      <kn-number label="Wrong" [control]="wrong" />
      <kn-number label="Disabled" [value]="-3" disabled="true" />
      <kn-number class="warning" label="Warning" [value]="120" />
      <kn-number class="floating" label="Floating" />
      <kn-number class="floating" label="Floating, zero" [value]="0" />
      <kn-number class="table-cell" label="In a table" [value]="7" />
      <kn-cost label="Cost" placeholder="0.00" />
      <kn-cost
        label="In another currency"
        suffix="CHF"
        currency="CHF"
        [value]="{ amount: 129900, currency: 'CHF' }"
      />
      <kn-cost label="Wrong" [control]="wrong" />
      <kn-cost label="Disabled" [value]="{ amount: 250, currency: 'AUD' }" disabled="true" />
      <kn-cost class="floating" label="Floating" />
      <kn-cost class="floating" label="Floating, filled" [value]="{ amount: 250, currency: 'AUD' }" />
      <kn-cost class="table-cell" label="In a table" [value]="{ amount: 250, currency: 'AUD' }" />
    </div>
    <kn-cost class="inline" label="Inline" [value]="{ amount: 250, currency: 'AUD' }" />
    <h2>On a range</h2>
    <div class="columns">
      <kn-slider label="Without a number" />
      <kn-slider label="In steps of 25" [step]="25" [value]="75" />
      <kn-slider label="Wrong" [control]="wrong" />
      <kn-slider label="Disabled" [value]="20" disabled="true" />
    </div>
  `,
  styleUrl: './exhibit.css',
})
export class NumbersExhibit {
  /**
   * One control for three inputs, the number, the cost and the slider, so they share its value and
   * its state. The function ignores what was entered and returns the same message each time.
   */
  protected readonly wrong = new KnControl(() => ({ message: 'This field is required' }));

  constructor() {
    // Done once here, and it holds for all three inputs bound to the control.
    this.wrong.markAsTouched();
  }
}
