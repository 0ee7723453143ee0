/*
 * Moves a progress bar through faked time and reads its width. `create` renders the bar; `set`
 * changes its inputs and lets the effects run, while `after` advances the timers and answers the
 * width in percent, or undefined once the bar is gone.
 */
import { TestBed } from '@angular/core/testing';
import { Progress } from './progress';

describe('kn-progress', () => {
  beforeEach(() =>
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'setInterval', 'clearInterval'] }),
  );
  afterEach(() => vi.useRealTimers());

  function create(inputs: Record<string, unknown>) {
    const fixture = TestBed.createComponent(Progress);
    const host: HTMLElement = fixture.nativeElement;
    const set = (changed: Record<string, unknown>) => {
      for (const [name, value] of Object.entries(changed)) fixture.componentRef.setInput(name, value);
      fixture.detectChanges();
    };
    const after = (time: number) => {
      vi.advanceTimersByTime(time);
      fixture.detectChanges();
      const width = host.querySelector<HTMLElement>('.bar')?.style.width;
      return width === undefined ? undefined : parseFloat(width);
    };
    set(inputs);
    return { host, set, after };
  }

  it('creeps forward while a task runs, fills up when it ends, and hides', () => {
    vi.spyOn(Math, 'random').mockReturnValue(0.5);
    const { set, after } = create({ inProgress: true });
    expect(after(1100)).toBe(10);
    // Ticks come every 400 ms and count from 0, so the first prime, 2, falls at 1200 ms: 0.1 + 0.5
    // * 0.9 / 8 gives about 15.6%.
    expect(after(200)).toBeGreaterThan(10);
    const before = after(3600)!;
    expect(before).toBeLessThan(50);
    set({ inProgress: false });
    expect(after(100)).toBe(before);
    expect(after(200)).toBe(100);
    // The bar filled up at 5100 ms. The tick at 5200 has count 12 and does nothing; 13, at 5600,
    // hides it.
    expect(after(400)).toBeUndefined();
  });

  it('goes on when another task starts while it is finishing', () => {
    const { set, after } = create({ inProgress: true });
    set({ inProgress: false });
    after(100);
    set({ inProgress: true });
    // If the pending end were not cancelled, the bar would fill up at 200 ms and be gone at 1200.
    expect(after(3000)).toBeLessThan(100);
  });

  it('begins anew when another task starts after it has filled up', () => {
    const { set, after } = create({ inProgress: true });
    set({ inProgress: false });
    expect(after(250)).toBe(100);
    set({ inProgress: true });
    expect(after(0)).toBe(10);
    expect(after(3000)).toBeLessThan(100);
  });

  it('is announced only with a name', () => {
    const { host, set } = create({ progress: 0.4 });
    expect(host.ariaHidden).toBe('true');
    host.ariaLabel = 'Upload';
    // The name is read from the host when its bindings are checked, which the new value brings
    // about.
    set({ progress: 0.5 });
    expect([host.ariaHidden, host.ariaValueNow]).toEqual([null, '50']);
  });

  it('hides a bar that was set to its end', () => {
    const { after } = create({ progress: 1 });
    // Counts 0 and 1 leave the full bar alone; count 2, at 1200 ms, removes it.
    expect(after(1000)).toBe(100);
    expect(after(300)).toBeUndefined();
  });
});
