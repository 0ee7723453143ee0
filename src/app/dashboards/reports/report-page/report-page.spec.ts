/*
 * Checks the page of reports in a browser: what it says when reports can't be had, how it
 * recovers, what it prints, and how typing a date changes the address. Most tests put their own
 * answers between the page and the platform, to refuse requests or to hold them back.
 */
import { Location } from '@angular/common';
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { RouterTestingHarness } from '@angular/router/testing';
import { ShellTK } from '@app/core/dictionaries/shell';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { html, json, noNetwork, watchFetch } from '@sdk/testing/watch-fetch';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { page, userEvent } from 'vitest/browser';
import { startTables } from '../../testing/start-tables';
import { ReportPage } from './report-page';

// A web page in place of data is told like a missing network, while the statuses 503 and 404 have
// reasons of their own.
it.each([
  ['without a network', noNetwork, ShellTK.ErrorCheckConnectivity],
  ["behind a hotel's page", () => html(), ShellTK.ErrorCheckConnectivity],
  ['of a busy platform', () => json({}, 503), ShellTK.ErrorBusy],
  ['that is no more', () => json({}, 404), ShellTK.ReportNotFound],
])('says why a report %s does not show', async (_, answer, reason) => {
  vi.spyOn(console, 'warn').mockReturnValue();
  await startTables('supervisor');
  // Set after the start, whose own requests are thus answered as usual.
  watchFetch(answer);
  const fixture = TestBed.createComponent(ReportPage);
  fixture.componentRef.setInput('ids', ['year']);
  await expect.element(page.getByText(reason)).toBeVisible();
});

it('says once for all reports that the network is missing, and shows them when it is back', async () => {
  vi.spyOn(console, 'warn').mockReturnValue();
  await startTables('supervisor');
  let hasNetwork = false;
  // The flag is looked at on each request, so the same watcher lets them through later.
  watchFetch((_, send) => (hasNetwork ? send() : noNetwork()));
  const fixture = TestBed.createComponent(ReportPage);
  fixture.componentRef.setInput('ids', ['incidents-over-time', 'inspections-over-time']);
  const retry = page.getByRole('button', { name: SharedTermsTK.ActionRetry });
  // Two reports fail, and the locator accepts a single match only: a button for each would fail
  // here.
  await expect.element(retry).toBeVisible();
  hasNetwork = true;
  // Nobody presses the button; the event alone must bring the charts.
  dispatchEvent(new Event('online'));
  const charts = page.getByRole('img', { name: /over time|: / });
  await expect.poll(() => charts.elements().length).toBe(2);
  expect(retry.elements()).toEqual([]);
});

it('prints the reports that are still on their way, too, and charts as pictures that are there', async () => {
  await startTables('supervisor');
  const ways: (() => void)[] = [];
  watchFetch(async (_, send) => {
    // Every request waits here until its entry in the list is called.
    await new Promise<void>((arrive) => ways.push(arrive));
    return send();
  });
  let blanks: number | undefined;
  const hasNothing = ({ naturalWidth }: HTMLImageElement) => !naturalWidth;
  // Counts at the moment of printing: skeletons, and pictures that have no width because nothing
  // is loaded in them.
  vi.spyOn(window, 'print').mockImplementation(() => {
    const pictures = [...document.querySelectorAll<HTMLImageElement>('kh-chart img')];
    blanks = document.querySelectorAll('kn-skeleton').length + pictures.filter(hasNothing).length;
  });
  const fixture = TestBed.createComponent(ReportPage);
  fixture.componentRef.setInput('ids', ['latest-incidents', 'incidents-over-time']);
  await page.getByRole('button', { name: CommonTK.LabelPrintForm }).click();
  const arriveAll = () => ways.splice(0).forEach((arrive) => arrive());
  await expect.poll(() => ways.length).toBeGreaterThan(0);
  // First what the report is, then what it shows.
  arriveAll();
  await expect.poll(() => ways.length).toBeGreaterThan(0);
  // Still undefined, so printing has not begun although the first answers were let through.
  expect(blanks).toBeUndefined();
  // Each round lets through what has been asked since. It ends with 0 once the page was printed
  // without a blank.
  await expect.poll(() => (arriveAll(), blanks)).toBe(0);
});

@Component({
  selector: 'kh-test-reports',
  imports: [ReportPage],
  template: `<kh-report-page [ids]="['incidents-over-time']" />`,
})
class TestReports {}

it('keeps the other end of the period while a date is typed, in one step of the history', async () => {
  await page.viewport(1280, 900);
  await startTables('supervisor');
  const router = TestBed.inject(Router);
  // Without this listener the router would not notice the step back at the end.
  router.setUpLocationChangeListener();
  router.resetConfig([{ path: 'year', component: TestReports }]);
  await RouterTestingHarness.create('/year;start=2026-12-05;end=2026-12-28;interval=daily');
  const end = page.getByRole('textbox', { name: ShellTK.ReportFilterEndDateLabel });
  await end.click();
  const field = end.element() as HTMLInputElement;
  const day = field.value.indexOf('28');
  // Selects the two digits of the day, so that the next key replaces them.
  field.setSelectionRange(day, day + 2);
  await userEvent.keyboard('1');
  // The 1 makes the end 1 December, before the start of the 5th, which moves along.
  await expect.poll(() => router.url).toContain('start=2026-12-01;end=2026-12-01');
  await userEvent.keyboard('5');
  // With 15 the start is the 5th again: it is reckoned from the period before the typing, not from
  // the one that the first key left.
  await expect.poll(() => router.url).toContain('start=2026-12-05;end=2026-12-15');
  TestBed.inject(Location).back();
  // One step back passes over both keys.
  await expect.poll(() => router.url).toContain('start=2026-12-05;end=2026-12-28');
});
