/*
 * Sets the grid directive's inputs from a table of cases and reads back the inline styles it
 * leaves on its element. Inline styles keep the written `repeat(…)`, where computed ones would
 * give pixel widths.
 */
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { LayoutDirection } from '@sdk';
import { Grid } from './grid';

const { Row, Column } = LayoutDirection;

@Component({
  selector: 'kn-test-host',
  imports: [Grid],
  template: `<div
    knGrid
    [direction]="inputs().direction"
    [columns]="inputs().columns"
    [rows]="inputs().rows"
    [cellTotal]="inputs().cellTotal"
    columnGap="sm"
  ></div>`,
})
class TestHost {
  readonly inputs = signal<{
    direction?: LayoutDirection;
    columns?: string;
    rows?: number;
    cellTotal?: number;
  }>({});
}

// Without inputs there is one column and no row template. Only a grid that flows by column derives
// its rows from the cell total: 7 cells in 3 columns need 3 rows. By row, 5 cells in 2 columns
// leave the rows to the browser.
it.each([
  [{}, 'repeat(1, 1fr)', '', 'row'],
  [{ columns: '3', rows: 2 }, 'repeat(3, 1fr)', 'repeat(2, 1fr)', 'row'],
  [{ direction: Row, columns: '2', cellTotal: 5 }, 'repeat(2, 1fr)', '', 'row'],
  [{ direction: Column, columns: '3', cellTotal: 7 }, 'repeat(3, 1fr)', 'repeat(3, 1fr)', 'column'],
])('lays %o out in a grid', (inputs, columns, rows, flow) => {
  const fixture = TestBed.createComponent(TestHost);
  fixture.componentInstance.inputs.set(inputs);
  fixture.detectChanges();
  const { style } = fixture.nativeElement.firstElementChild as HTMLElement;
  expect([style.gridTemplateColumns, style.gridTemplateRows, style.gridAutoFlow, style.columnGap]).toEqual([
    columns,
    rows,
    flow,
    '0.5rem',
  ]);
});
