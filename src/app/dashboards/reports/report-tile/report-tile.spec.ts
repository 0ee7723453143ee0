import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { page } from 'vitest/browser';
import { ShellTK } from '@app/core/dictionaries/shell';
import { readConfig, readData } from '../read-answer';
import { ReportService } from '../report-service';
import { ReportTile } from './report-tile';

it.each([
  ['pie', [0, 0], false],
  ['polarArea', [0, 2], true],
  ['bar', [0, 0], true],
  ['bar', [], false],
])('draws a %s of %o: %s', async (chartType, data, isDrawn) => {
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
  fixture.componentRef.setInput('params', {});
  const shown = isDrawn ? page.getByRole('img') : page.getByText(ShellTK.ReportResultNoDataLabel);
  await expect.element(shown).toBeVisible();
});
