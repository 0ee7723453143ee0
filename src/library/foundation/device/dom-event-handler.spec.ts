/*
 * Exercises the registry of page listeners and the resize reporter built on it, with real DOM
 * events but a fake clock, so that a debounce ends just when a test advances the time. The
 * services come from the test bed's injector, which lets a test end them by resetting it. The
 * closing table pins the lower bound of the wider screen sizes.
 */
import { DestroyRef, ElementRef, EnvironmentInjector, createEnvironmentInjector } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { DOMEventHandler } from './dom-event-handler';
import { ScreenSize, WindowResizeEventHandler, toScreenSize } from './window-resize-event-handler';

describe('DOMEventHandler', () => {
  let events: DOMEventHandler;
  const resize = () => window.dispatchEvent(new Event('resize'));

  beforeEach(() => {
    vi.useFakeTimers();
    // The resize handler is not provided by itself, so injecting it below would fail without this
    // entry.
    TestBed.configureTestingModule({ providers: [WindowResizeEventHandler] });
    events = TestBed.inject(DOMEventHandler);
  });

  afterEach(() => vi.useRealTimers());

  it('listens until unregistered, and warns of an id it does not know', () => {
    const warn = vi.spyOn(console, 'warn').mockReturnValue();
    const element = document.createElement('div');
    const listener = vi.fn();
    const id = events.register({ event: 'click', listener, element: new ElementRef(element) });
    element.click();
    events.unregister(id);
    element.click();
    expect(listener).toHaveBeenCalledOnce();
    expect(warn).not.toHaveBeenCalled();
    // The first call has already deleted the id, so this one finds nothing to stop and warns.
    events.unregister(id);
    expect(warn).toHaveBeenCalledWith(
      `DOMEventHandler.unregister: listener ${id} not found, removeEventListener failed`,
    );
  });

  it('gives a debounced listener the last event of a burst', () => {
    const listener = vi.fn();
    events.register({ event: 'resize', listener, debounceTime: 250 });
    resize();
    vi.advanceTimersByTime(200);
    resize();
    // The second resize, at 200 ms, starts the wait anew: the call is due at 450 ms, and this
    // stops at 449.
    vi.advanceTimersByTime(249);
    expect(listener).not.toHaveBeenCalled();
    vi.advanceTimersByTime(1);
    expect(listener).toHaveBeenCalledOnce();
  });

  it('refuses a registration that names nothing to listen to', () => {
    const warn = vi.spyOn(console, 'warn').mockReturnValue();
    const missing = null as unknown as HTMLElement;
    expect(events.register({ event: 'click', listener: vi.fn(), element: missing })).toBe('');
    expect(warn).toHaveBeenCalledOnce();
  });

  it('reports resizes at once and after each burst, until the owner or the service is destroyed', () => {
    const owner = createEnvironmentInjector([], TestBed.inject(EnvironmentInjector));
    const owned = vi.fn();
    const unowned = vi.fn();
    const resizes = TestBed.inject(WindowResizeEventHandler);
    resizes.register({ listener: owned, destroy: owner.get(DestroyRef), fireOnRegister: true });
    resizes.register({ listener: unowned });
    expect(owned).toHaveBeenCalledWith(expect.objectContaining({ innerWidth: window.innerWidth }));

    // As long as the default debounce, so one burst makes one call.
    const burst = () => (resize(), vi.advanceTimersByTime(250));
    burst();
    owner.destroy();
    burst();
    TestBed.resetTestingModule();
    burst();
    // The owned listener was called on registering and by the first burst, the other by the first
    // two bursts.
    expect([owned.mock.calls.length, unowned.mock.calls.length]).toEqual([2, 2]);
  });

  it.each([
    [767, ScreenSize.ScreenWidthSm],
    [768, ScreenSize.ScreenWidthMd],
    [992, ScreenSize.ScreenWidthLg],
    [1200, ScreenSize.ScreenWidthXl],
    [1584, ScreenSize.ScreenWidthXXl],
  ])('names the screen size of a width of %i', (width, size) => expect(toScreenSize(width)).toBe(size));
});
