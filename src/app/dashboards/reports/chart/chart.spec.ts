/*
 * Runs the chart component in a real browser and checks both what a reader sees and what the
 * library was told to draw. Many tests go through one helper, which builds a config from a raw
 * answer as the application does, hands it to the component and waits until a chart exists on the
 * canvas. From there they look at the page, at the library's own chart object or at the exported
 * picture. Two tests need no component and call the functions for slices and colours directly.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { Chart as CanvasChart } from 'chart.js';
import { page } from 'vitest/browser';
import { readConfig, readData } from '../read-answer';
import { Chart } from './chart';
import { createChart } from './create-chart';
import { listSlices } from './slice-list';

it('says that it cannot draw a type that nobody knows, and draws the next one', async () => {
  TestBed.configureTestingModule({ providers: [provideTranslateService()] });
  // The component logs what the library throws, so the spy keeps the output quiet and proves below
  // that it was logged once.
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

  // The same component goes on: a drawing that succeeds has to take back the error and show the
  // canvas again.
  draw('bar');
  await expect.element(chart).toBeVisible();
  await expect.element(page.getByText('error_unknown')).not.toBeInTheDocument();
});

const open = async (chartType: string, answer: Record<string, unknown>, config = {}) => {
  TestBed.configureTestingModule({ providers: [provideTranslateService()] });
  const fixture = TestBed.createComponent(Chart);
  fixture.componentRef.setInput(
    'config',
    createChart(readConfig({ chartType, ...config }), readData(answer)),
  );
  // The component draws after rendering, once its ratio is known. Until then the library finds no
  // chart on the canvas, and whatever a test read would be too early.
  await expect.poll(() => CanvasChart.getChart(canvas())).toBeDefined();
  return fixture;
};
const canvas = () => document.querySelector('canvas')!;
const longName = 'Everything that may lie, hang or stand about in the harbour and in its sheds';

it.each(['pie', 'doughnut'])('lists what the slices of a %s are, also in its picture', async (chartType) => {
  const fixture = await open(chartType, { labels: [longName, 'Ropes'], datasets: [{ data: [1500, 500] }] });
  const items = page.getByRole('listitem').elements();
  // 1,500 of 2,000 is 75%. The texts run together because name, value and share stand in
  // neighbouring spans.
  expect(items.map(({ textContent }) => textContent)).toEqual([`${longName}1,50075%`, 'Ropes50025%']);
  const picture = new Image();
  picture.src = fixture.componentInstance.getPicture();
  await picture.decode();
  // Two entries add at least 2 × 24 + 8 = 56 pixels to the canvas, more if the long name wraps or
  // the screen is denser.
  expect(picture.height).toBeGreaterThan(canvas().height + 40);
});

it.each([
  [
    [996, 4],
    ['99.6%', '0.4%'],
  ],
  [
    [9999, 1],
    ['> 99.9%', '< 0.1%'],
  ],
  [
    [7, 0],
    ['100%', '0%'],
  ],
])('says what parts of the whole %j are', (data, shares) => {
  // 9999 of 10,000 is 99.99%, which would round to 100%, and the 0.01% left over would round to
  // 0%. Both are given as a bound instead, while 7 of 7 may say 100%.
  expect(listSlices({ datasets: [{ data }] }).map(({ share }) => share)).toEqual(shares);
});

it('writes no value of a chart over another', async () => {
  const write = vi.spyOn(CanvasRenderingContext2D.prototype, 'fillText');
  const data = Array.from({ length: 300 }, (_, index) => 1273 + index);
  await open('doughnut', { datasets: [{ data }] }, { datalabels: { content: 'value' } });
  await expect.poll(() => write.mock.calls.length).toBeGreaterThan(0);
  // All 300 values differ, so the number of different texts is the number of labels that found
  // room.
  expect(new Set(write.mock.calls.map(([text]) => text)).size).toBeLessThan(150);
});

it('is whole in a picture that is taken while it is still being drawn', async () => {
  const take = async () => {
    const fixture = await open('bar', { labels: ['Mon'], datasets: [{ data: [3] }] });
    // One frame lets the animation begin, so the picture is asked for in the midst of it.
    await new Promise(requestAnimationFrame);
    const picture = fixture.componentInstance.getPicture();
    // Takes the first component away: the next call configures the test bed anew, and the canvas
    // is looked up as the first one in the document.
    TestBed.resetTestingModule();
    return picture;
  };
  const early = await take();
  const { animation } = CanvasChart.defaults;
  // Runs after a failure too, so that later tests keep their animation.
  onTestFinished(() => void (CanvasChart.defaults.animation = animation));
  CanvasChart.defaults.animation = false;
  expect((await take()) === early).toBe(true);
});

it('is seen whole also after the window has become lower', async () => {
  await page.viewport(780, 1200);
  await open('bar', { labels: ['Mon'], datasets: [{ data: [3] }] });
  await expect.poll(() => canvas().clientHeight).toBeGreaterThan(600);
  // A width of 780 is more than one and a half times 390, so the ratio goes from 1 to 3 and the
  // chart becomes at most 260 pixels high.
  await page.viewport(780, 390);
  await expect.poll(() => canvas().clientHeight).toBeLessThan(390);
});

it('shortens long names, which its hints have whole', async () => {
  await open('bar', { labels: [longName], datasets: [{ label: longName, data: [3] }] });
  const chart = CanvasChart.getChart(canvas())!;
  expect(chart.scales['x'].height).toBeLessThan(chart.height / 2);
  // Of 18 letters one is the ellipsis: nine stand before it and eight after it.
  expect(chart.data.labels).toEqual(['Everythin…ts sheds']);
  chart.tooltip!.setActiveElements([{ datasetIndex: 0, index: 0 }], { x: 0, y: 0 });
  expect([chart.tooltip!.title, chart.tooltip!.body[0].lines].flat()).toEqual([longName, `${longName}: 3`]);
});

it('tells names apart that begin and end alike', async () => {
  const labels = ['eastern', 'western'].map((side) => `Inspection of the ${side} crane at the harbour`);
  await open('bar', {
    labels: [...labels, 'Other'],
    datasets: labels.map((label) => ({ label, data: [3] })),
  });
  const { data } = CanvasChart.getChart(canvas())!;
  // Shortened in the usual way both would read "Inspectio…harbour". "Other" has no twin and stays
  // as it is.
  expect(data.labels).toEqual(['…eastern…', '…western…', 'Other']);
  expect(data.datasets.map(({ label }) => label)).toEqual(['…eastern…', '…western…']);
});

it('leaves a radar room between long names', async () => {
  await page.viewport(390, 844);
  const labels = [1, 2, 3, 4, 5, 6].map((number) => `${number} ${longName}`);
  await open('radar', { labels, datasets: [{ data: [1, 2, 3, 4, 5, 6] }] });
  const chart = CanvasChart.getChart(canvas())!;
  // The radius in pixels that the names around it leave to the radar.
  const { drawingArea } = chart.scales['r'] as unknown as { drawingArea: number };
  expect(drawingArea).toBeGreaterThan(100);
});

it('draws no two slices alike, and series of a radar that show each other', () => {
  // The two theme colours differ by 3, 16 and 16, which makes a weighted distance of about 42.
  // That is below the limit of 90, so the slices get the first of them alone.
  document.documentElement.style.setProperty('--brand-accent', '#dd0000');
  document.documentElement.style.setProperty('--brand', '#e01010');
  const colourOf = (chartType: string) =>
    createChart(
      readConfig({ chartType }),
      readData({ datasets: [{ color: 'red', data: [1] }, { data: [1] }] }),
    ).data.datasets.map(({ backgroundColor }) => backgroundColor);
  expect(colourOf('pie')[1]).toContain('#dd0000');
  expect(colourOf('pie')[1]).not.toContain('#e01010');
  // A radar fades its areas to 0.2, and the name red stands for 244, 67, 54.
  expect(colourOf('radar')[0]).toEqual(['rgba(244, 67, 54, 0.2)']);
});
