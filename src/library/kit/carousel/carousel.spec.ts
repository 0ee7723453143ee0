/*
 * Drives a carousel in a browser through a host whose signals set the pages, the timer and the
 * duty to see every page. The tests render it with `show`, act through buttons, pointer events or
 * a faked interval, and then read the text of the active page or the reports that `viewed` has
 * sent.
 */
import { Component, signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { page } from 'vitest/browser';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { Carousel } from './carousel';
import { CarouselPage } from './carousel-page';

@Component({
  selector: 'kn-test-host',
  imports: [Carousel, CarouselPage],
  template: `
    <kn-carousel
      [interval]="interval()"
      [required]="required()"
      [showError]="required()"
      (viewed)="reports.push($event)"
    >
      @for (text of texts(); track text) {
        <kn-carousel-page>{{ text }}</kn-carousel-page>
      }
    </kn-carousel>
  `,
})
class TestHost {
  readonly texts = signal(['one', 'two', 'three']);
  readonly interval = signal<number | undefined>(undefined);
  readonly required = signal(false);
  readonly reports: boolean[] = [];
}

describe('kn-carousel', () => {
  async function show(state: { texts?: string[]; required?: boolean; interval?: number } = {}) {
    TestBed.configureTestingModule({ providers: [provideTranslateService()] });
    const fixture = TestBed.createComponent(TestHost);
    const host = fixture.componentInstance;
    // Set before the first render, so the carousel starts in the wanted state instead of changing
    // into it.
    if (state.texts) host.texts.set(state.texts);
    host.required.set(!!state.required);
    host.interval.set(state.interval);
    await fixture.whenStable();
    const shown = () => fixture.nativeElement.querySelector('.active')?.textContent;
    return { fixture, host, shown };
  }

  // No translations are loaded, so the keys themselves serve as the names of the arrows. Dots are
  // found by the number of their page.
  const button = (name: string) => page.getByRole('button', { name });

  it('turns both ways, over both ends', async () => {
    const { shown } = await show();
    expect(shown()).toBe('one');
    await button(SharedTermsTK.ActionBack).click();
    // One step back from the first page is (0 - 1 + 3) % 3 = 2, the third. The two steps forward
    // then pass over the end to 'one' and on to 'two'.
    expect(shown()).toBe('three');
    await button(SharedTermsTK.ActionNext).click();
    await button(SharedTermsTK.ActionNext).click();
    expect(shown()).toBe('two');
  });

  it('turns with a finger, not with a mouse', async () => {
    const { fixture, shown } = await show();
    const drag = async (pointerType: string, distance: number) => {
      const element: Element = fixture.nativeElement.querySelector('.active');
      element.dispatchEvent(new PointerEvent('pointerdown', { pointerType, clientX: 200 }));
      element.dispatchEvent(new PointerEvent('pointerup', { pointerType, clientX: 200 + distance }));
      await fixture.whenStable();
      return shown();
    };
    // A negative distance is a finger moving left, which asks for the next page. The 10 pixels
    // tried further down are too few to turn anything.
    expect(await drag('touch', -100)).toBe('two');
    expect(await drag('touch', 100)).toBe('one');
    expect(await drag('touch', -10)).toBe('one');
    expect(await drag('mouse', -100)).toBe('one');
  });

  it('tells when the user has seen every page', async () => {
    const { host } = await show({ required: true });
    // The opening page already counts as seen, so two clicks complete the three pages, and only
    // the second one reports.
    await button('2').click();
    expect(host.reports).toEqual([]);
    await button('3').click();
    expect(host.reports).toEqual([true]);
  });

  it('counts a single page as seen, and offers no way to turn it', async () => {
    const { host } = await show({ required: true, texts: ['only'] });
    expect(host.reports).toEqual([true]);
    await expect.element(page.getByRole('button')).not.toBeInTheDocument();
  });

  it('counts pages that are too many for dots, and those that are left', async () => {
    const texts = Array.from({ length: 60 }, (_, index) => `Page ${index}`);
    const { fixture } = await show({ texts, required: true });
    // Dots would need (60 + 4) * 24 = 1536 pixels, so at 300 the count takes their place. The
    // width arrives through a `ResizeObserver` after rendering, hence the polling.
    fixture.nativeElement.style.cssText = 'display: block; width: 300px';
    const count = () => fixture.nativeElement.querySelector('.count')?.textContent;
    await expect.poll(count).toContain('1 / 60');
    expect(count()).toContain(SharedTermsTK.CarouselPagesLeftLabel);
    await button(SharedTermsTK.ActionNext).click();
    await expect.poll(count).toContain('2 / 60');
    expect(page.getByRole('button').elements()).toHaveLength(2);
  });

  it('shows the first page that comes late, and another when the shown one goes', async () => {
    const { fixture, host, shown } = await show({ texts: [] });
    expect(shown()).toBeUndefined();
    host.texts.set(['two', 'three']);
    await fixture.whenStable();
    expect(shown()).toBe('two');
    // The new page comes in before the shown one. The choice follows the page and not its index,
    // so 'two' stays.
    host.texts.set(['one', 'two', 'three']);
    await fixture.whenStable();
    expect(shown()).toBe('two');
    await button('1').click();
    expect(shown()).toBe('one');
    // Once the shown page is gone, the first of those that remain takes over.
    host.texts.set(['three']);
    await fixture.whenStable();
    expect(shown()).toBe('three');
  });

  describe('with a timer', () => {
    // Only the interval functions are faked; other timers keep running for rendering and for the
    // clicks.
    beforeEach(() => vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] }));
    afterEach(() => vi.useRealTimers());

    it('turns by itself, which is not seeing, and waits anew after a click', async () => {
      const { fixture, host, shown } = await show({ interval: 8000, required: true });
      const after = async (time: number) => {
        vi.advanceTimersByTime(time);
        await fixture.whenStable();
        return shown();
      };
      expect(await after(7000)).toBe('one');
      await button('2').click();
      // The click at 7000 ms started the interval anew, so another 7000 fall short of 8000 and the
      // next 1000 complete it.
      expect(await after(7000)).toBe('two');
      expect(await after(1000)).toBe('three');
      expect(await after(8000)).toBe('one');
      // 'one' was seen on opening and 'two' by the click, but 'three' came only by the timer, so
      // the set is incomplete.
      expect(host.reports).toEqual([]);
      // A changed interval restarts the timer without any click.
      host.interval.set(100);
      await fixture.whenStable();
      expect(await after(100)).toBe('two');
    });

    it('stays calm without pages', async () => {
      const { fixture, host, shown } = await show({ interval: 100, texts: [] });
      // Five ticks pass over an empty list, where the neighbour is index 0 and the shown page
      // remains undefined.
      vi.advanceTimersByTime(500);
      host.texts.set(['late']);
      await fixture.whenStable();
      expect(shown()).toBe('late');
    });
  });
});
