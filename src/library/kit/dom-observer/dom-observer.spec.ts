/*
 * Checks that changes made in one go arrive as one report, and that none come once the host is
 * destroyed. The host component collects each report in an array, and the test changes the list
 * directly through the DOM.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { DomObserver, MutationsReport } from './dom-observer';

@Component({
  selector: 'kn-test-host',
  imports: [DomObserver],
  template: `<section domObserver (mutations)="reports.push($event)"><ul></ul></section>`,
})
class TestHost {
  readonly reports: MutationsReport[] = [];
}

it('reports the changes of one moment together, until it is destroyed', async () => {
  const fixture = TestBed.createComponent(TestHost);
  await fixture.whenStable();
  const { reports } = fixture.componentInstance;
  const list: HTMLElement = fixture.nativeElement.querySelector('ul');
  const rows = ['a', 'b', 'c'].map((text) =>
    Object.assign(document.createElement('li'), { textContent: text }),
  );
  // Two records come of this, one for the three added rows and one for the removed row. The
  // browser delivers both together after the running code ends, so the first row stands in both
  // lists.
  list.append(...rows);
  rows[0].remove();
  await expect.poll(() => reports.length).toBe(1);
  expect(reports[0]).toMatchObject({ addedElements: rows, removedElements: [rows[0]] });
  fixture.destroy();
  rows[1].remove();
  // Mutation callbacks run as microtasks, so a report that was still coming would have a chance to
  // arrive before the count is checked.
  await Promise.resolve();
  expect(reports).toHaveLength(1);
});
