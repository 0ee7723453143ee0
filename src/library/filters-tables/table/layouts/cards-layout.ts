/*
 * Draws each row as a card with an optional image and heading, followed by its columns as terms
 * and values. A clickable card gets one link: around the heading if the row has a label, otherwise
 * around the first value in `RowDescription`. One `knOpenRow` on the list handles presses for all
 * cards and finds the row by `data-row`, so that index has to match the row's place in
 * `table.rows`.
 */
import { Component } from '@angular/core';
import { Layout } from './layout';
import { OpenRow } from './open-row';
import { RowDescription } from './row-description';
import { RowLink } from './row-link';

@Component({
  selector: 'kn-cards-layout',
  imports: [OpenRow, RowDescription, RowLink],
  template: `
    <ul knOpenRow>
      @for (row of table.rows; track identify(row)) {
        @let isClickable = this.isClickable(row);
        <li
          [class.clickable]="isClickable"
          [attr.data-row]="row.context.index"
          [attr.data-record]="idOf(row.context.$implicit)"
        >
          @if (row.memoize.image; as image) {
            <img alt="" loading="lazy" [src]="image" />
          }
          @if (row.memoize.label; as label) {
            <h4>
              @if (isClickable) {
                <a [knRowLink]="row">{{ label }}</a>
              } @else {
                {{ label }}
              }
            </h4>
          }
          <kn-row-description [row]="row" [isClickable]="isClickable && !row.memoize.label" />
        </li>
      }
    </ul>
  `,
  styleUrl: './cards-layout.css',
})
export class CardsLayout extends Layout {}
