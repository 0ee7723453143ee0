import { Component, computed, inject, input } from '@angular/core';
import { Help } from '@library/kit/help/help';
import { FieldHost } from '@library/form-engine/field-host/field-host';
import { FormService } from '@library/form-engine/form/form-service';
import { ItemColumn, headingOf } from './item-column';

/** Names what a table shows of its items. */
@Component({
  // eslint-disable-next-line @angular-eslint/component-selector -- a table takes no other elements
  selector: 'th[kn-item-heading]',
  imports: [Help],
  template: `
    {{ label() }}
    @if (column().field?.help; as help) {
      <kn-help [about]="label()" [content]="help" />
    }
  `,
})
export class ItemHeading {
  readonly column = input.required<ItemColumn>();
  private readonly settings = inject(FormService).definitionSettings;
  /** The list that the items belong to. */
  private readonly list = inject(FieldHost).node;

  protected readonly label = computed(() => {
    const { field } = this.column();
    const heading = headingOf(this.column());
    if (!field || this.list?.disabled()) return heading;
    const suffix = field.isRequired ? this.settings.requiredSuffix : this.settings.optionalSuffix;
    return [heading, suffix].filter(Boolean).join(' ');
  });
}
