/*
 * Runs the PDF viewer in a real browser against a local platform whose answers can be made to fail
 * or be rewritten. The host component puts the viewer between two blocks inside a scrolling box,
 * so that size, visibility and the scrolling around it can be tested. Before each test `Worker` is
 * replaced, since the document is otherwise read in a worker; faults are ended after each one.
 * Where something must not happen, the tests wait for a fixed time, and elsewhere they poll. The
 * last table checks the zoom steps without a viewer.
 */
import type {} from '@vitest/browser-playwright';
import { Component, ViewEncapsulation, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { ShellTK } from '@app/core/dictionaries/shell';
import { startCore } from '@app/core/testing/start-core';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { Layers } from '@library/kit/modal/layers';
import { causeFault, connection, endFaults } from '@sdk/testing/local-platform';
import { watchFetch } from '@sdk/testing/watch-fetch';
import 'pdfjs-dist/legacy/build/pdf.worker.mjs';
import { cdp, page } from 'vitest/browser';
import { KeptPlaces } from '../../kept-places';
import { PdfPlace, findScale } from './pdf-pages';
import { PdfViewer } from './pdf-viewer';

/** The pages of tests have no workers: the document is read beside them. */
class NearWorker {
  constructor() {
    const { port1: near, port2: far } = new MessageChannel();
    const { pdfjsWorker } = globalThis as unknown as {
      pdfjsWorker: { WorkerMessageHandler: { initializeFromPort(port: MessagePort): void } };
    };
    // The import of the worker module above puts `pdfjsWorker` on the global object; without it
    // there is nothing to answer at the far port.
    pdfjsWorker.WorkerMessageHandler.initializeFromPort(far);
    // Listeners added with `addEventListener` hear nothing from a port until it is started.
    far.start();
    near.start();
    // An object returned from a constructor takes the place of the instance, so `new Worker(...)`
    // yields the near port itself. `terminate` is added because `openDocument` calls it on abort,
    // and a port has just `close`.
    return Object.assign(near, { terminate: () => near.close() });
  }
}

@Component({
  imports: [PdfViewer],
  template: `
    <div class="kn-scrolls around" style="position: relative; height: 500px" [style.width.px]="width()">
      <div style="height: 300px"></div>
      @if (isOpen()) {
        <kh-pdf-viewer [content]="{ url: url }" />
      }
      <div style="height: 900px"></div>
    </div>
  `,
  // Safari does not hold a place by itself when what is above it grows.
  styles: '.area { overflow-anchor: none }',
  encapsulation: ViewEncapsulation.None,
})
class Page {
  readonly isOpen = signal(true);
  readonly width = signal(400);
  readonly url = `${connection.baseUrl}/assets/4`;
}

const aWhile = () => new Promise((resolve) => setTimeout(resolve, 800));
/** Of a password that nobody knows. */
const lock = `trailer<</ID[<00><00>]/Encrypt<</Filter/Standard/V 1/R 2/P -4/O(${'o'.repeat(32)})/U(${'u'.repeat(32)})>>`;
const press = (name: string) => page.getByRole('button', { name }).click();
const find = (selector: string) => document.querySelector<HTMLElement>(`kh-pdf-viewer ${selector}`);
const widthOfPage = () => find('.page')?.offsetWidth;
/**
 * The fault is repeated because the viewer asks again by itself: a single one would be used up by
 * the first try.
 */
const loseDocument = (fault: object) => causeFault('/assets/4', { ...fault, times: 99 });
/**
 * The faults end before the event, or a try that it sets off would fail again.
 */
const mendNetwork = async () => {
  await endFaults();
  dispatchEvent(new Event('online'));
};

function show(): Page {
  startCore();
  return TestBed.createComponent(Page).componentInstance;
}

beforeEach(() => {
  vi.stubGlobal('Worker', NearWorker);
  vi.spyOn(console, 'warn').mockReturnValue();
  // Vitest runs a function returned from `beforeEach` after the test, so no fault is left for the
  // next one.
  return mendNetwork;
});

it('fits each width, but keeps a size that the user has chosen', async () => {
  const host = show();
  await expect.poll(widthOfPage).toBeGreaterThan(300);
  expect(widthOfPage()).toBeLessThan(400);
  host.width.set(700);
  await expect.poll(widthOfPage).toBeGreaterThan(600);
  // Zooming sets a number in place of `auto`, and from then on `resize` leaves the scale alone. A
  // page 660 pixels wide has a scale of about 0.83: 0.83 / 1.1 gives 0.75, rounded down to 0.7, or
  // about 555 pixels.
  await press(ShellTK.ZoomOutLabel);
  await expect.poll(widthOfPage).toBeLessThan(600);
  const chosen = widthOfPage();
  host.width.set(400);
  await new Promise((resolve) => setTimeout(resolve, 200));
  expect(widthOfPage()).toBe(chosen);
});

it('gives paper its pages as they are drawn: one that is drawn anew would be printed black', async () => {
  const host = show();
  await expect.poll(widthOfPage).toBeGreaterThan(300);
  const print = (media: string) => cdp().send('Emulation.setEmulatedMedia', { media });
  // Registered before the media changes, so that a failed check doesn't leave the browser in print
  // mode for later tests.
  onTestFinished(async () => void (await print('')));
  const scale = () => getComputedStyle(find('.page')!).getPropertyValue('--scale-factor');
  const drawn = scale();
  await print('print');
  host.width.set(700);
  await new Promise((resolve) => setTimeout(resolve, 200));
  expect(scale()).toBe(drawn);
  await print('');
  // The observer reports changes of size alone, so the width must differ from the 700 that was
  // passed over while printing.
  host.width.set(600);
  await expect.poll(scale).not.toBe(drawn);
});

it('shows what was looked at without a network as soon as that is back, at the same place', async () => {
  show();
  await expect.element(page.getByText('1 / 300')).toBeVisible();
  // The first page is there by now, so the fault hits the parts that the later pages need.
  await loseDocument({ drop: 'before' });
  find('.area')!.scrollTop = 60_000;
  const place = page.getByText(/^1\d\d \/ 300/);
  await expect.element(place).toBeVisible();
  const number = parseInt(place.element().textContent!, 10);
  const drawn = () => find(`.page[data-page-number="${number}"] canvas`);
  await new Promise((resolve) => setTimeout(resolve, 500));
  expect(drawn()).toBeNull();
  // `askPatiently` would otherwise wait ten seconds before its next try.
  await mendNetwork();
  await expect.poll(drawn).not.toBeNull();
  expect(find('.area')!.scrollTop).toBe(60_000);
});

/** The first page is the smallest, as the cover of a set of plans is. */
const withPlans = async (document: Response) => {
  // The sizes are swapped for others of the same seven characters, so the byte offsets that a PDF
  // keeps of its objects still hold. The first piece ends at the cover's size, which becomes 210
  // by 297; the other pages become 990 by 700.
  const [cover, ...plans] = (await document.text()).split('595 842');
  return new Response([cover, plans.join('990 700')].join('210 297'));
};

it('opens again where it was left, for who comes back, also in plans that are larger than their cover', async () => {
  // A response built here carries no `content-length` or `accept-ranges`, so `fetchSource` reads
  // the document whole.
  watchFetch(async (_, send) => withPlans(await send()));
  const left: unknown[] = [];
  let read: () => unknown = () => undefined;
  // Stands in for the store of places: the first viewer gets `undefined` and starts at the top,
  // the second gets what was pushed to `left`. `read` follows whichever viewer came last.
  vi.spyOn(KeptPlaces.prototype, 'keep').mockImplementation((_owner, _thing, reader) => {
    read = reader;
    return left[0] as never;
  });
  const host = show();
  await expect.element(page.getByText('1 / 300')).toBeVisible();
  find('.area')!.scrollTop = 60_000;
  const place = page.getByText(/^1\d\d \/ 300/);
  await expect.element(place).toBeVisible();
  await aWhile();
  const { textContent: number } = place.element();
  // Rounded to fiftieths of a page, as pixels don't divide evenly: 0.437 becomes 0.44.
  const share = () => Math.round((read() as PdfPlace).top * 50) / 50;
  const former = share();
  left.push(read());
  host.isOpen.set(false);
  // The old viewer must be gone first, or both changes of the signal could fall together and no
  // second one would be made.
  await expect.poll(() => find('.area')).toBeNull();
  host.isOpen.set(true);
  await expect.element(place).toBeVisible();
  await aWhile();
  expect([place.element().textContent, share()]).toEqual([number, former]);
});

it.each([
  ['damaged', () => '%PDF-1.4 and no more', ShellTK.ErrorDocumentDamaged],
  ['locked', (text: string) => text.replace('trailer<<', lock), ShellTK.ErrorDocumentLocked],
])('says that a document is %s, where no other try helps', async (_, change, reason) => {
  watchFetch(async (_, send) => new Response(change(await (await send()).text())));
  show();
  await expect.element(page.getByText(reason)).toBeVisible();
  // `fail` turns the reader's error names into a `Validation` failure, whose message is shown
  // without a retry.
  expect(page.getByRole('button', { name: SharedTermsTK.ActionRetry }).elements()).toEqual([]);
});

it('says why a document does not open, and opens it when the network is back', async () => {
  await loseDocument({ drop: 'before' });
  show();
  await expect.element(page.getByText(ShellTK.ErrorCheckConnectivity)).toBeVisible();
  await expect.element(page.getByRole('button', { name: SharedTermsTK.ActionRetry })).toBeVisible();
  // Nobody presses the button here: the event alone must open the document.
  await mendNetwork();
  await expect.element(page.getByText('1 / 300')).toBeVisible();
});

it('offers no other try for a document that is gone', async () => {
  await loseDocument({ status: 404 });
  show();
  await expect.element(page.getByText(ShellTK.ErrorContentNotFound)).toBeVisible();
  expect(page.getByRole('button', { name: SharedTermsTK.ActionRetry }).elements()).toEqual([]);
});

it('covers what is around it at full size like a dialog, and gives back its place however it ends', async () => {
  const host = show();
  const fullSize = page.getByRole('button', { name: ShellTK.FullscreenLabel });
  await expect.element(fullSize).toBeVisible();
  const around = document.querySelector('.around')!;
  around.scrollTop = 900;
  const state = () => [around.scrollTop, getComputedStyle(around).overflow];
  const goBack = () => {
    find('.full-size')!.focus();
    TestBed.inject(Layers).dismissTopmost();
  };
  // Destroying the viewer comes last, since no button is left after it.
  for (const end of [() => press(ShellTK.FullscreenLabel), goBack, () => host.isOpen.set(false)]) {
    find('.full-size')!.click();
    // No polling is needed, as `holdScrolling` runs within the click.
    expect(state()).toEqual([0, 'hidden']);
    await end();
    // Without the viewer the box holds 300 + 900 pixels at a height of 500 and scrolls no further
    // than 700, so 900 can't be asked for.
    await expect.poll(state).toEqual([host.isOpen() ? 900 : expect.any(Number), 'auto']);
    if (end === goBack) expect(document.activeElement).toBe(find('.full-size'));
  }
});

// Going in from 1.1 gives 1.21, rounded up to 1.3. Going out from 0.15 gives 0.14, rounded down to
// 0.1 and lifted to the minimum of 0.15.
it.each([
  [1, 'in', 1.1],
  [1.1, 'in', 1.3],
  [9.5, 'in', 10],
  [10, 'in', 10],
  [1, 'out', 0.9],
  [0.9, 'out', 0.8],
  [0.15, 'out', 0.15],
] as const)('from %d one step %s leads to %d', (scale, direction, expected) => {
  expect(findScale(scale, direction)).toBe(expected);
});
