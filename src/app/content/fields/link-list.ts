import { Component } from '@angular/core';
import { FieldTable } from '@library/content-display/links/field-table';
import { LinkListDisplay } from '@library/content-display/links/link-list-display';
import { CustomLink } from './custom-link';

/** Linked items as links that lead to them, or in a table of their fields. */
@Component({
  selector: 'kh-link-list-display',
  imports: [CustomLink, FieldTable],
  template: `
    @if (table(); as table) {
      <kn-field-table
        [heading]="field()?.label"
        [columns]="table.columns"
        [rows]="table.rows"
        [cssModifiers]="field()?.tags"
      />
    } @else if (links().length) {
      <ul [attr.aria-label]="field()?.label">
        @for (link of links(); track $index) {
          <li><kh-custom-link [field]="field()" [content]="link" /></li>
        }
      </ul>
    }
  `,
  styleUrl: '../../../library/content-display/links/link-list.css',
})
export class LinkList extends LinkListDisplay {}
