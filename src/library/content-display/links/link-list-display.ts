import { Component, computed } from '@angular/core';
import { FieldTemplate } from '@sdk';
import { LinkDisplay } from '../fields/link-display';
import { ListDisplay } from '../fields/list-display';
import { FieldTable } from './field-table';
import { toLinkTable } from './link-table';
import { missingItems } from './missing-items';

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

  private readonly found = computed(() => this.items().filter((link) => !missingItems.has(link)));

  protected readonly links = computed(() =>
    this.isTable() || !this.field()?.fields.length ? [] : this.found(),
  );
  protected readonly table = computed(() => {
    const table = this.isTable() ? toLinkTable(this.field()!, this.found()) : undefined;
    return table?.rows.length ? table : undefined;
  });
}
