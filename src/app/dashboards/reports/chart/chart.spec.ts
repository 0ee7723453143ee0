import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { Chart as CanvasChart } from 'chart.js';
import { page } from 'vitest/browser';
import { readConfig, readData } from '../read-answer';
import { Chart } from './chart';
import { createChart } from './create-chart';

it('says that it cannot draw a type that nobody knows, and draws the next one', async () => {
  TestBed.configureTestingModule({ providers: [provideTranslateService()] });
  const error = vi.spyOn(console, 'error').mockReturnValue();
  const fixture = TestBed.createComponent(Chart);
  const data = readData({ labels: ['Mon'], datasets: [{ data: [3] }] });
  const draw = (chartType: string) =>
    fixture.componentRef.setInput('config', createChart(readConfig({ chartType }), data));
  const chart = page.getByRole('img', { name: 'Week' });
  fixture.componentRef.setInput('description', 'Week');

  draw('sunburst');
  await expect.element(page.getByText('error_unknown')).toBeVisible();
  await expect.element(chart).not.toBeInTheDocument();
  expect(error).toHaveBeenCalledOnce();

  draw('bar');
  await expect.element(chart).toBeVisible();
  await expect.element(page.getByText('error_unknown')).not.toBeInTheDocument();
});

it('shows the legend of a pie whole on a phone', async () => {
  TestBed.configureTestingModule({ providers: [provideTranslateService()] });
  const fixture = TestBed.createComponent(Chart);
  (fixture.nativeElement as HTMLElement).style.width = '326px';
  const label = 'Somebody is badly hurt';
  const data = readData({ labels: [label], datasets: [{ data: [3], tooltips: [label] }] });
  fixture.componentRef.setInput('config', createChart(readConfig({ chartType: 'pie' }), data));
  await fixture.whenStable();
  const { ctx, legend } = CanvasChart.getChart(document.querySelector('canvas')!)!;
  ctx.font = '12px sans-serif';
  const box = 50;
  await expect.poll(() => legend!.width).toBeGreaterThan(box + ctx.measureText(label).width);
});
