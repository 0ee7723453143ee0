import { Component, input } from '@angular/core';
import { Help } from '@library/kit/help/help';
import { FieldView } from '@library/form-engine/field-host/field-view';

/** What stands beside a field's label: whether it must be answered, and its help. */
@Component({
  selector: 'kn-label-notes',
  imports: [Help],
  template: `
    @let shown = field();
    <span>{{ shown.suffix }}</span>
    @if (shown.field.help) {
      <kn-help [about]="shown.field.label" [content]="shown.field.help" />
    }
  `,
  styles: 'span { margin-inline-start: 0.25em; white-space: nowrap }',
  host: { style: 'display: contents' },
})
export class LabelNotes {
  readonly field = input.required<FieldView>();
}
