/*
 * Gives the list template its parts for selecting, expanding, describing and acting on a row; the
 * table, the visible columns and the tests on a row come from `Layout`.
 */
import { Component } from '@angular/core';
import { CardExpander } from '../parts/card-expander';
import { RowMenu } from '../parts/row-menu';
import { SelectCell } from '../selection/select-cell';
import { Layout } from './layout';
import { OpenRow } from './open-row';
import { RowDescription } from './row-description';

@Component({
  selector: 'kn-list-layout',
  imports: [CardExpander, OpenRow, RowDescription, RowMenu, SelectCell],
  templateUrl: './list-layout.html',
  styleUrl: './list-layout.css',
})
export class ListLayout extends Layout {}
