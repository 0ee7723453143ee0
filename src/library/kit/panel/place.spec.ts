/*
 * Widens a panel from 200 to 600 pixels and back, and expects the part at its upper edge to stay
 * there. The parts keep their proportions, so the ones above get other heights with each change.
 */
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Panel } from './panel';

@Component({
  imports: [Panel],
  template: `
    <div style="height: 300px" [style.width.px]="width()">
      <kn-panel>
        @for (part of parts; track part) {
          <p style="aspect-ratio: 4">{{ part }}</p>
        }
      </kn-panel>
    </div>
  `,
})
class Page {
  readonly width = signal(200);
  readonly parts = Array.from({ length: 50 }, (_, index) => index);
}

it('a panel goes on showing what it showed when the phone is turned, and turned back', async () => {
  const fixture = TestBed.createComponent(Page);
  await fixture.whenStable();
  const area: Element = fixture.nativeElement.querySelector('kn-panel > div');
  const part = area.children[30];
  const place = () => part.getBoundingClientRect().top - area.getBoundingClientRect().top;
  part.scrollIntoView();
  for (const width of [600, 200]) {
    // The panel notes its place in a listener debounced by 100 ms. A width changed sooner would
    // find no place, or an old one.
    await new Promise((resolve) => setTimeout(resolve, 200));
    fixture.componentInstance.width.set(width);
    await expect.poll(() => part.clientWidth).toBeGreaterThan(width - 20);
    await expect.poll(place).toBeCloseTo(0, 0);
  }
});
