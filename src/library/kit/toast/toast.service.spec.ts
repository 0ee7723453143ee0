/*
 * Checks how long toasts stay and which of them replace others. Time is faked and moves only when
 * a test advances it.
 */
import { TestBed } from '@angular/core/testing';
import { ToastService } from './toast.service';

describe('toasts', () => {
  let toasts: ToastService;
  const shown = () => toasts.toasts().map(({ level, message }) => `${level}: ${message}`);

  beforeEach(() => {
    // Before the service is used, so that its timers are the faked ones.
    vi.useFakeTimers();
    toasts = TestBed.inject(ToastService);
  });
  afterEach(() => vi.useRealTimers());

  it('vanish after the time of their level; errors stay', () => {
    toasts.success('saved');
    toasts.warning('slow');
    toasts.error('refused');
    vi.advanceTimersByTime(2000);
    expect(shown()).toEqual(['warning: slow', 'error: refused']);
    vi.advanceTimersByTime(60_000);
    expect(shown()).toEqual(['error: refused']);
    toasts.remove(toasts.toasts()[0]!);
    expect(shown()).toEqual([]);
  });

  it('are shown once, and begin anew when repeated', () => {
    toasts.success('saved');
    toasts.info('saved');
    vi.advanceTimersByTime(1500);
    toasts.success('saved');
    expect(shown()).toEqual(['info: saved', 'success: saved']);
    // By now 3100 ms have passed since the first calls, enough for the info, but only 1600 since
    // the repeated success. The repetition also moved it to the end.
    vi.advanceTimersByTime(1600);
    expect(shown()).toEqual(['success: saved']);
  });

  it('make room for the next about the same, also when another had said the words before', () => {
    // Two empty objects, told apart only by identity.
    const [form, other] = [{}, {}];
    toasts.error('refused', { about: other });
    // The same words again: the toast must now belong to `form`, or the success below wouldn't
    // replace it.
    toasts.error('refused', { about: form });
    toasts.success('saved', { about: form });
    expect(shown()).toEqual(['success: saved']);
  });

  it('follow the duration asked for', () => {
    // A duration of 0 means not shown at all, rather than shown for ever.
    toasts.info('never', { duration: 0 });
    toasts.error('brief', { duration: 500 });
    expect(shown()).toEqual(['error: brief']);
    vi.advanceTimersByTime(500);
    expect(shown()).toEqual([]);
  });
});
