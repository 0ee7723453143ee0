/*
 * Scrolls real panels, 200 pixels high, and checks what they report and whether they keep their
 * position. `open` creates a host in a given state, waits until it is rendered, and hands out the
 * panel, its list of reports and a way to scroll. The tests then compare the reports or the
 * position once scrolling has come to rest.
 */
import type {} from '@vitest/browser-playwright';
import { Component, signal, viewChild } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { cdp, userEvent } from 'vitest/browser';
import { Panel } from './panel';

@Component({
  selector: 'kn-test-host',
  imports: [Panel],
  template: `
    <div style="height: 200px">
      <kn-panel
        [class.locked]="locked()"
        [bottomThreshold]="threshold()"
        [forceReflow]="forceReflow()"
        (scrollBottom)="reports.push($event)"
        (scrollStop)="reports.push('stop')"
      >
        <div style="height: 1000px"></div>
      </kn-panel>
    </div>
  `,
})
class TestHost {
  readonly panel = viewChild.required(Panel);
  readonly locked = signal(false);
  readonly threshold = signal<number | undefined>(150);
  readonly forceReflow = signal(false);
  /**
   * Both outputs write into this one list, so it also shows their order.
   */
  readonly reports: unknown[] = [];
}

@Component({
  selector: 'kn-short-list',
  imports: [Panel],
  template: `
    <div style="height: 200px">
      <kn-panel>
        <div style="height: 100px"><kn-panel>The network does not answer.</kn-panel></div>
        <div style="height: 1000px"></div>
      </kn-panel>
    </div>
  `,
})
class ShortList {}

describe('kn-panel', () => {
  async function open(state: Partial<Record<'locked' | 'forceReflow', boolean>> & { threshold?: undefined }) {
    const fixture = TestBed.createComponent(TestHost);
    const host = fixture.componentInstance;
    host.locked.set(!!state.locked);
    host.forceReflow.set(!!state.forceReflow);
    // The key alone tells that no threshold is wanted: its value is undefined whether it is given
    // or not.
    if ('threshold' in state) host.threshold.set(undefined);
    // Only after its first render does the panel go to 0 and listen for scrolling. An earlier
    // scroll would be undone or missed.
    await fixture.whenStable();
    const panel = host.panel();
    const scrollTo = async (position: number) => {
      panel.scrollableContainer.scrollTop = position;
      // Outlasts the debounce of 100 ms and the further 100 ms until `scrollStop`.
      await new Promise((resolve) => setTimeout(resolve, 350));
    };
    return { panel, reports: host.reports, scrollTo };
  }

  it('reports each position near its bottom, and when scrolling has stopped', async () => {
    const { panel, reports, scrollTo } = await open({});
    expect(panel.hasScrollBar).toBe(true);
    await scrollTo(600);
    await scrollTo(700);
    panel.scrollableContainer.dispatchEvent(new Event('scroll'));
    await scrollTo(700);
    // The panel can scroll 800 pixels: at 600 there are 200 left, beyond the threshold of 150, and
    // at 700 there are 100. The event at an unchanged position brings only a stop, and the last
    // call just waits for it.
    expect(reports).toEqual(['stop', 100, 'stop', 'stop']);
  });

  it.each([{ locked: true }, { threshold: undefined }])('keeps silent with %o', async (state) => {
    const { panel, reports, scrollTo } = await open(state);
    await scrollTo(800);
    expect([panel.hasScrollBar, reports]).toEqual([false, []]);
  });

  it('draws itself anew after scrolling where it must, and stays where it is', async () => {
    const warn = vi.spyOn(console, 'warn').mockReturnValue();
    const { panel, scrollTo } = await open({ forceReflow: true, threshold: undefined });
    await scrollTo(500);
    // Had the reflow lost the position, this would scroll again and cause a second warning.
    await scrollTo(500);
    expect(warn.mock.calls).toEqual([['forced reflow on scrollable container', 0]]);
    expect(panel.scrollableContainer.scrollTop).toBe(500);
  });

  it('stays where it is while the page is printed, also one that scrolls sideways', async () => {
    const { panel, scrollTo } = await open({});
    panel.scrollableContainer.parentElement!.classList.add('scroll-all');
    await scrollTo(500);
    // The empty name ends the emulation.
    for (const media of ['print', '']) await cdp().send('Emulation.setEmulatedMedia', { media });
    expect(panel.scrollableContainer.scrollTop).toBe(500);
  });

  it('leaves a swipe to the page when it has nothing to scroll', async () => {
    await TestBed.createComponent(ShortList).whenStable();
    const [page, list] = document.querySelectorAll('kn-panel .kn-scrolls');
    await userEvent.wheel(list, { direction: 'down' });
    await expect.poll(() => page.scrollTop).toBeGreaterThan(0);
  });
});
