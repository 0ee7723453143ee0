/*
 * Splits a list of options into the chosen and the others, both computed from the same input so
 * that they change together. The chosen ones are shown at once, the rest behind an expander.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { FieldOption } from '@sdk';
import { DataDisplayOptionsValue } from '@library/data/display/data-display-value';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { Expander } from '@library/kit/expander/expander';
import { ExpanderHeader } from '@library/kit/expander/expander-header';
import { isDataDisplayOptionsValue } from '../../values/value-guards';
import { ContentButton } from '../content-button';

/** What was chosen; the options that were not are a click away. */
@Component({
  selector: 'kn-data-display-options',
  imports: [ContentButton, Expander, ExpanderHeader, NgTemplateOutlet, TranslatePipe],
  templateUrl: './data-display-options.html',
  styleUrl: './data-display-options.css',
})
export class DataDisplayOptions {
  static readonly isDataAccepted = isDataDisplayOptionsValue;
  readonly data = input.required<DataDisplayOptionsValue>();

  protected readonly keys = CommonTK;
  /**
   * Follows the order of the selection, not of the options. An identifier without an option stands
   * under itself: with Apple (a) and Pear (b), the selection ['b', 'gone'] gives Pear and gone, so
   * a choice whose option was removed stays visible.
   */
  protected readonly selected = computed(() => {
    const { options, selected } = this.data();
    return selected.map(
      (identifier): FieldOption =>
        options.find((option) => option.identifier === identifier) ?? { identifier, name: identifier },
    );
  });
  /**
   * Keeps the order of the options. In the same example only Apple is left; when all are chosen
   * the list is empty.
   */
  protected readonly others = computed(() => {
    const { options, selected } = this.data();
    return options.filter(({ identifier }) => !selected.includes(identifier));
  });
}
