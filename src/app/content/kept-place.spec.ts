/*
 * Scrolls a real panel, closes the page, changes its content and checks where the directive leads
 * on reopening. `open` replaces `KeptPlaces.keep`: it catches the directive's reader, `leave`
 * stores what that reads, and the next opening gets this as its place. So the finding and
 * restoring of places is tested without any browser history.
 */
import { CUSTOM_ELEMENTS_SCHEMA, Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter } from '@angular/router';
import { Panel } from '@library/kit/panel/panel';
import { KeptPlace } from './kept-place';
import { KeptPlaces } from './kept-places';

@Component({
  imports: [KeptPlace, Panel],
  schemas: [CUSTOM_ELEMENTS_SCHEMA],
  template: `
    @if (isOpen()) {
      <div kvKeptPlace style="height: 300px">
        <kn-panel class="scroll-all">
          <header style="position: sticky; top: 0; width: 3000px">Incidents</header>
          <kn-table style="display: block" [style.height.px]="room()">
            @if (isWide()) {
              <div>Number</div>
            }
            <div>
              @for (row of rows(); track row) {
                <div data-row [attr.data-record]="row" [style.height.px]="isWide() ? 40 : 100">{{ row }}</div>
              }
            </div>
          </kn-table>
          <div class="kn-scrolls document" style="height: 500px">
            @for (page of [1, 2]; track page) {
              <div style="height: 400px">{{ page }}</div>
            }
          </div>
        </kn-panel>
      </div>
    }
  `,
})
class Page {
  readonly isOpen = signal(true);
  readonly rows = signal(Array.from({ length: 50 }, (_, index) => index));
  /**
   * Rows are 100 pixels high, or 40 below an extra heading when wide. Row 30 thus starts 3000
   * pixels into the rows at first and 1200 later, so the old scroll offset alone would miss it.
   */
  readonly isWide = signal(false);
  /**
   * Gives the table a fixed height, whatever rows it has; undefined leaves the height to the rows.
   */
  readonly room = signal<number | undefined>(undefined);
}

/**
 * Null while the page is closed, in spite of the type, which is why the polls use `?.`.
 */
const area = () => document.querySelector('kn-panel > div')!;

/** Opens the page, and again as whoever comes back to it. */
function open(): { page: Page; leave: () => void } {
  let read: () => unknown = () => undefined;
  const left: unknown[] = [];
  vi.spyOn(KeptPlaces.prototype, 'keep').mockImplementation((_owner, _thing, reader) => {
    read = reader;
    // Undefined at the first opening, as nothing has been left yet.
    return left[0] as never;
  });
  TestBed.configureTestingModule({ providers: [provideRouter([])] });
  return { page: TestBed.createComponent(Page).componentInstance, leave: () => left.push(read()) };
}

it('leads back to the same row, though the rows take their time and the phone was turned', async () => {
  const { page, leave } = open();
  // Looked up at each call, since reopening the page builds new elements.
  const row = () => area()?.querySelectorAll('[data-row]')[30];
  const distance = () => row() && row().getBoundingClientRect().top - area().getBoundingClientRect().top;
  await expect.poll(row).toBeDefined();
  row().scrollIntoView();
  area().scrollLeft = 200;
  leave();
  page.isOpen.set(false);
  await expect.poll(area).toBeNull();

  const rows = page.rows();
  page.rows.set([]);
  page.isWide.set(true);
  // Fakes just these two, so that nine seconds can pass at once while rendering goes on in real
  // time.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  onTestFinished(() => void vi.useRealTimers());
  page.isOpen.set(true);
  await expect.poll(area).not.toBeNull();
  // The rows arrive after this, and the place must still be found.
  vi.advanceTimersByTime(9000);
  page.rows.set(rows);
  await expect.poll(distance).toBeCloseTo(0);
  expect(area().scrollLeft).toBe(200);
});

it.each([
  ['is gone', []],
  ['has moved to the end', [30]],
])(
  'leads back to the next record where the first %s, also into a room that was kept for it',
  async (_, moved) => {
    const { page, leave } = open();
    const find = (record: number) => area()?.querySelector(`[data-record="${record}"]`);
    const distance = (record: number) =>
      find(record)! && find(record)!.getBoundingClientRect().top - area().getBoundingClientRect().top;
    await expect.poll(() => find(30)).toBeTruthy();
    find(30)!.scrollIntoView();
    leave();
    page.isOpen.set(false);
    await expect.poll(area).toBeNull();

    // Rows 0 to 5 go as well as row 30, which moves record 31 from index 31 to 24. Neither its
    // index nor the old offset would lead to it, but its `data-record` does.
    const left = [...page.rows().filter((row) => row > 5 && row !== 30), ...moved];
    page.rows.set([]);
    // Lets the panel scroll while there are no rows yet, so a first attempt can land somewhere
    // before the records come.
    page.room.set(5000);
    page.isOpen.set(true);
    await expect.poll(area).not.toBeNull();
    // The place has been looked for once.
    await expect.poll(() => area().scrollTop).toBeGreaterThan(0);
    page.rows.set(left);
    await expect.poll(() => distance(31)).toBeCloseTo(0);
  },
);

it('leads back to the same part of a document, wherever that opens', async () => {
  const { page, leave } = open();
  await expect.poll(() => area()?.querySelector('.document')).toBeTruthy();
  // Hides the global `document` within this test; `area` still uses the global one.
  const document = area().querySelector('.document')!;
  document.scrollIntoView();
  // The panel stands 100 pixels into the document, which is itself scrolled by 30. The expectation
  // at the end is about the panel's offset.
  area().scrollTop += 100;
  document.scrollTop = 30;
  const { scrollTop } = area();
  leave();
  page.isOpen.set(false);
  await expect.poll(area).toBeNull();
  page.isOpen.set(true);
  await expect.poll(() => area()?.scrollTop).toBe(scrollTop);
});
