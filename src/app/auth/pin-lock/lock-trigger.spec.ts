import { watchUse } from './lock-trigger';

const minute = 60_000;

function watch(timeout: number | (() => number)) {
  const locks = vi.fn();
  const getTimeout = typeof timeout === 'number' ? () => timeout : timeout;
  const subscription = watchUse(getTimeout).subscribe(locks);
  onTestFinished(() => subscription.unsubscribe());
  return locks;
}

beforeEach(() => void vi.useFakeTimers());
afterEach(() => vi.useRealTimers());

it('locks after a time without use, scrolling inside the page and soft keyboards included', () => {
  const locks = watch(minute);
  for (const type of ['scroll', 'input', 'keydown']) {
    vi.advanceTimersByTime(minute - 1);
    document.body.dispatchEvent(new Event(type));
  }
  expect(locks).not.toHaveBeenCalled();
  vi.advanceTimersByTime(minute);
  expect(locks).toHaveBeenCalledOnce();
});

it('finds out with the first touch that the device has slept', () => {
  const locks = watch(minute);
  vi.setSystemTime(Date.now() + 2 * minute);
  document.body.dispatchEvent(new Event('pointermove'));
  expect(locks).toHaveBeenCalledOnce();
});

it('goes by the clock, though it was set back, and by the time that was chosen last', () => {
  let timeout = 60 * minute;
  const locks = watch(() => timeout);
  vi.setSystemTime(Date.now() - 600 * minute);
  vi.advanceTimersByTime(61 * minute);
  expect(locks).toHaveBeenCalledOnce();
  timeout = minute;
  vi.advanceTimersByTime(minute);
  expect(locks).toHaveBeenCalledTimes(2);
});

it('locks when the window is left, but not for what the page itself opens', () => {
  const locks = watch(1);
  vi.advanceTimersByTime(minute);
  expect(locks).not.toHaveBeenCalled();
  const chooser = document.createElement('input');
  chooser.type = 'file';
  chooser.addEventListener('click', (event) => event.preventDefault());
  document.body.append(chooser);
  chooser.click();
  window.dispatchEvent(new Event('blur'));
  chooser.remove();
  window.dispatchEvent(new Event('beforeprint'));
  vi.advanceTimersByTime(minute);
  window.dispatchEvent(new Event('blur'));
  window.dispatchEvent(new Event('afterprint'));
  expect(locks).not.toHaveBeenCalled();
  window.dispatchEvent(new Event('blur'));
  expect(locks).toHaveBeenCalledOnce();
});

it('locks when the window is left from a frame in the page, but not while somebody works there', () => {
  const locks = watch(1);
  const frame = document.createElement('iframe');
  document.body.append(frame);
  onTestFinished(() => frame.remove());
  frame.focus();
  const hasFocus = vi.spyOn(document, 'hasFocus').mockReturnValue(true);
  window.dispatchEvent(new Event('blur'));
  vi.advanceTimersByTime(minute);
  expect(locks).not.toHaveBeenCalled();
  hasFocus.mockReturnValue(false);
  vi.advanceTimersByTime(minute);
  expect(locks).toHaveBeenCalledOnce();
});
