import { Component, computed } from '@angular/core';
import { FieldTemplate } from '@sdk';
import { LinkDisplay } from '../fields/link-display';
import { ListDisplay } from '../fields/list-display';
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
export class LinkListDisplay extends ListDisplay<Record<string, unknown>> {
  private readonly isTable = computed(() => this.field()?.template === FieldTemplate.Table);

  protected readonly links = computed(() =>
    this.isTable() || !this.field()?.fields.length ? [] : this.items(),
  );
  protected readonly table = computed(() => {
    const table = this.isTable() ? toLinkTable(this.field()!, this.items()) : undefined;
    return table?.rows.length ? table : undefined;
  });
}
