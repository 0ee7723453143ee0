import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Panel } from '@library/kit/panel/panel';
import { KeptPlace } from './kept-place';
import { KeptPlaces } from './kept-places';

@Component({
  imports: [KeptPlace, Panel],
  template: `
    @if (isOpen()) {
      <div style="height: 300px">
        <kn-panel kvKeptPlace>
          <header>Incidents</header>
          <ul style="margin: 0; padding: 0">
            @for (row of rows(); track row) {
              <li [style.height.px]="height()">{{ row }}</li>
            }
          </ul>
        </kn-panel>
      </div>
    }
  `,
})
class Page {
  readonly isOpen = signal(true);
  readonly rows = signal(Array.from({ length: 50 }, (_, index) => index));
  readonly height = signal(100);
}

it('leads back to the same row, though the rows arrive later and have other heights by then', async () => {
  let read: () => unknown = () => undefined;
  const left: unknown[] = [];
  vi.spyOn(KeptPlaces.prototype, 'keep').mockImplementation((_, reader) => {
    read = reader;
    return left[0] as never;
  });
  const page = TestBed.createComponent(Page).componentInstance;
  const area = () => document.querySelector('kn-panel > div')!;
  const row = () => area()?.querySelectorAll('li')[30];
  const distance = () => row() && row().getBoundingClientRect().top - area().getBoundingClientRect().top;
  await expect.poll(row).toBeDefined();
  row().scrollIntoView();
  left.push(read());
  page.isOpen.set(false);
  await expect.poll(area).toBeNull();

  const rows = page.rows();
  page.rows.set([]);
  page.height.set(140);
  page.isOpen.set(true);
  await expect.poll(area).not.toBeNull();
  page.rows.set(rows);
  await expect.poll(distance).toBeCloseTo(0);
});
