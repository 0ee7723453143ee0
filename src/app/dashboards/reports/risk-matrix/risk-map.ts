/*
 * Draws one finished map as a table: a row for each likelihood with its name in front, and the
 * names of the consequences in the footer. It computes nothing and keeps the order it is given, so
 * cells and columns match by position alone. A count of 0 leaves its place blank.
 */
import { Component, input } from '@angular/core';
import type { RiskMap } from './risk-models';

/** How many risks there are of each likelihood and consequence. */
@Component({
  selector: 'kv-risk-map',
  template: `
    @let map = this.map();
    <h3>{{ map.title }}</h3>
    <div class="square">
      <div class="likelihood" aria-hidden="true">{{ map.likelihood }}</div>
      <table [attr.aria-label]="map.title + ': ' + map.likelihood + ', ' + map.consequence">
        <tbody>
          @for (row of map.rows; track $index) {
            <tr>
              <th scope="row">{{ row.name }}</th>
              @for (cell of row.cells; track $index) {
                <td [style.--cell]="cell.colour">
                  <small>{{ cell.risk }}</small>
                  <strong>{{ cell.count || '' }}</strong>
                </td>
              }
            </tr>
          }
        </tbody>
        <tfoot>
          <tr>
            <td></td>
            @for (column of map.columns; track $index) {
              <th scope="col">
                <span>{{ column }}</span>
              </th>
            }
          </tr>
        </tfoot>
      </table>
      <div class="consequence" aria-hidden="true">{{ map.consequence }}</div>
    </div>
  `,
  styleUrl: './risk-map.css',
})
export class RiskMatrixMap {
  /**
   * The axis names beside the table are hidden from assistive technology, so the label of the
   * table repeats them after the title.
   */
  readonly map = input.required<RiskMap>();
}
