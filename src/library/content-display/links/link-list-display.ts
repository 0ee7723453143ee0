import { Component, computed } from '@angular/core';
import { FieldTemplate } from '@sdk';
import { FieldDisplay } from '../fields/field-display';
import { LinkDisplay } from '../fields/link-display';
import { FieldTable } from './field-table';
import { toLinkTable } from './link-table';

/** Linked items by their names, or in a table of their fields. */
@Component({
  selector: 'kn-link-list-display',
  imports: [FieldTable, LinkDisplay],
  template: `
    @if (table(); as table) {
      <kn-field-table [heading]="field()?.label" [columns]="table.columns" [rows]="table.rows" />
    } @else if (links().length) {
      <ul [attr.aria-label]="field()?.label">
        @for (link of links(); track $index) {
          <li><kn-link-display [field]="field()" [content]="link" /></li>
        }
      </ul>
    }
  `,
  styleUrl: './link-list.css',
})
export class LinkListDisplay extends FieldDisplay<Record<string, unknown>[]> {
  protected readonly links = computed(() => (this.field()?.fields.length && this.content()) || []);
  protected readonly table = computed(() => {
    const field = this.field();
    return field?.template === FieldTemplate.Table && toLinkTable(field, this.links());
  });
}
