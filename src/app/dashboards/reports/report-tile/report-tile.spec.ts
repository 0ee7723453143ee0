/*
 * Checks in a browser what a report tile shows for given answers, from config and data to the
 * visible chart, table or message. `show` passes its input through the real `readConfig` and
 * `readData`, so the cases cover reading and drawing together. Only the service is replaced.
 */
import { ComponentFixture, TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { page } from 'vitest/browser';
import { ShellTK } from '@app/core/dictionaries/shell';
import { readConfig, readData } from '../read-answer';
import { ReportService } from '../report-service';
import { ReportTile } from './report-tile';

function show(chartType: string, data: unknown[]): ComponentFixture<ReportTile> {
  const answer = readData({ labels: ['Mon', 'Tue'], datasets: [{ data }] });
  TestBed.configureTestingModule({
    providers: [
      provideRouter([]),
      provideTranslateService(),
      { provide: ReportService, useValue: { getData: () => Promise.resolve(answer) } },
    ],
  });
  const fixture = TestBed.createComponent(ReportTile);
  fixture.componentRef.setInput('reportConfig', readConfig({ chartType, identifier: 'week' }));
  // An empty object is enough: the tile asks for data once config and params are both there, and
  // `{}` counts as there.
  fixture.componentRef.setInput('params', {});
  return fixture;
}

// Slices need a part above zero and none below, so [0, 2] is drawn while [0, 0] and [5, -2] are
// not. A bar may show zero and less; only an empty list stops it.
it.each([
  ['pie', [0, 0], ShellTK.ReportResultNoDataLabel],
  ['pie', [5, -2], ShellTK.ReportResultNegativeLabel],
  ['polarArea', [0, 2], undefined],
  ['bar', [0, -2], undefined],
  ['bar', [], ShellTK.ReportResultNoDataLabel],
])('draws a %s of %o, unless for %s', async (chartType, data, obstacle) => {
  show(chartType, data);
  await expect.element(obstacle ? page.getByText(obstacle) : page.getByRole('img')).toBeVisible();
});

it('keeps a long word within its cell', async () => {
  const link = 'https://harbour.example/'.repeat(5);
  show('table', [link, 'Next']);
  const cell = page.getByRole('cell', { name: link });
  await expect.element(cell).toBeVisible();
  // The two widths are equal only where nothing overflows, so the 120 characters without a space
  // must have been wrapped.
  expect(cell.element().scrollWidth).toBe(cell.element().clientWidth);
});

it('shows sums of fractions without what nobody has typed', async () => {
  // In floating point 0.1 + 0.2 gives 0.30000000000000004.
  show('table', [0.1 + 0.2, 1e-7]);
  await expect.element(page.getByRole('row', { name: '0.3 1e-7', exact: true })).toBeVisible();
});

it('offers no file with the numbers of a former period', async () => {
  const { componentRef } = show('table', [1, 2]);
  const download = page.getByRole('button');
  await expect.element(download).toBeEnabled();
  // Replaced only after the first answer is shown. This promise never settles, so the second
  // request stays under way and the rows seen below are the former ones.
  vi.spyOn(TestBed.inject(ReportService), 'getData').mockReturnValue(new Promise(() => undefined));
  componentRef.setInput('params', { start: '2027-01-01' });
  await expect.element(download).toBeDisabled();
  await expect.element(page.getByRole('row', { name: '1 2' })).toBeVisible();
});
