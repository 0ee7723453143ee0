/*
 * Tests watchUse and watchReturns on fake timers, with events sent to the real document and
 * window. Advancing the timers moves the clock and fires what is due; vi.setSystemTime moves the
 * clock alone, which plays a device that slept or a clock that was set. Each test counts the locks
 * on the spy that it gets, so a lock too many fails as well as one too few.
 */
import { SystemPrompts } from '@library/foundation/device/system-prompts';
import { Subject } from 'rxjs';
import { watchReturns, watchUse } from './lock-trigger';

const minute = 60_000;

/**
 * A function is asked again at each look, so a test can change the time while the watch runs. The
 * watch must end with its test, or its listeners on the shared document would outlive it. A
 * timeout of 1 means "immediately": time without use then locks nothing.
 */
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
    // These events don't bubble, like the scrolling of an element inside the page; they reach the
    // document only because its listeners capture.
    document.body.dispatchEvent(new Event(type));
  }
  expect(locks).not.toHaveBeenCalled();
  vi.advanceTimersByTime(minute);
  expect(locks).toHaveBeenCalledOnce();
});

it('finds out with the first touch that the device has slept', () => {
  const locks = watch(minute);
  // No timer fires here. The touch itself has to look at the clock before it counts as use, or it
  // would renew the time that had run out.
  vi.setSystemTime(Date.now() + 2 * minute);
  document.body.dispatchEvent(new Event('pointermove'));
  expect(locks).toHaveBeenCalledOnce();
});

it('finds out as soon as the page is shown again, also from the memory of the browser', () => {
  const locks = watch(minute);
  vi.setSystemTime(Date.now() + 2 * minute);
  window.dispatchEvent(new PageTransitionEvent('pageshow', { persisted: true }));
  expect(locks).toHaveBeenCalledOnce();
});

it('goes by the clock, though it was set back, and by the time that was chosen last', () => {
  let timeout = 60 * minute;
  const locks = watch(() => timeout);
  // The next look pulls lastUse back to the new clock, so the hour starts there and ends after 60
  // minutes and 1 second. Without that the wait would be 660 minutes.
  vi.setSystemTime(Date.now() - 600 * minute);
  vi.advanceTimersByTime(61 * minute);
  expect(locks).toHaveBeenCalledOnce();
  timeout = minute;
  // 59 seconds have passed since the first lock, so the new minute is over one second into this
  // step; the 59 seconds left are too short for a third lock.
  vi.advanceTimersByTime(minute);
  expect(locks).toHaveBeenCalledTimes(2);
});

const leave = () => window.dispatchEvent(new Event('blur'));
const comeBack = () => window.dispatchEvent(new Event('focus'));
const use = () => document.body.dispatchEvent(new Event('pointerdown'));

it.each(['blur', 'pause', 'visibilitychange'])('locks when the window is left, as by a %s', (type) => {
  const locks = watch(1);
  vi.advanceTimersByTime(minute);
  vi.spyOn(document, 'visibilityState', 'get').mockReturnValue('hidden');
  (type === 'blur' ? window : document).dispatchEvent(new Event(type));
  expect(locks).toHaveBeenCalledOnce();
});

/**
 * The input is in the document while it is clicked, so that listeners there can notice the click;
 * preventDefault keeps a real chooser from opening. The blur follows at once, as when a chooser
 * takes the focus.
 */
function choosePhoto() {
  const chooser = document.createElement('input');
  chooser.type = 'file';
  chooser.addEventListener('click', (event) => event.preventDefault());
  document.body.append(chooser);
  chooser.click();
  chooser.remove();
  leave();
}

describe('rests while the page itself has the system open something', () => {
  it('a camera for minutes, until the page is used again', () => {
    const locks = watch(10_000);
    choosePhoto();
    vi.advanceTimersByTime(4 * minute);
    comeBack();
    leave();
    comeBack();
    // Blur and focus alone leave the prompt running. A touch with the window back, more than a
    // second after the opening, ends it, so the next blur locks.
    use();
    expect(locks).not.toHaveBeenCalled();
    leave();
    expect(locks).toHaveBeenCalledOnce();
  });

  it('also when the hand moves beside the chooser, and the file is there before the focus', () => {
    const locks = watch(minute);
    choosePhoto();
    vi.advanceTimersByTime(2000);
    // Two seconds are past the opening, but the window is still left, so use() keeps the prompt.
    // Forgetting it here would make the next look lock.
    for (const type of ['pointermove', 'input']) document.body.dispatchEvent(new Event(type));
    vi.advanceTimersByTime(2000);
    comeBack();
    expect(locks).not.toHaveBeenCalled();
  });

  it('but not for whoever goes elsewhere from there, though the device sleeps', () => {
    const locks = watch(1);
    choosePhoto();
    // The prompt excuses five minutes; the look after them finds the window still left and locks,
    // once.
    vi.advanceTimersByTime(6 * minute);
    expect(locks).toHaveBeenCalledOnce();
    choosePhoto();
    vi.setSystemTime(Date.now() + 60 * minute);
    // comeBack() looks at the clock before it forgets that the window was left at a prompt; the
    // other way round this lock would be lost.
    comeBack();
    expect(locks).toHaveBeenCalledTimes(2);
  });

  it('a question after another, until the last is answered', async () => {
    const locks = watch(1);
    const answers = [1, 2, 3].map(() => Promise.withResolvers<void>());
    const ask = ({ promise }: PromiseWithResolvers<void>) => SystemPrompts.during(() => promise);
    const asked = answers.slice(0, 2).map(ask);
    leave();
    answers[0].resolve();
    await asked[0];
    vi.advanceTimersByTime(3000);
    answers[1].resolve();
    await asked[1];
    // Opened before the timers move on, so no look falls between the second answer and this
    // question. The window stays left all the while, which is why the last answer leads to a lock.
    const last = ask(answers[2]);
    vi.advanceTimersByTime(3000);
    expect(locks).not.toHaveBeenCalled();
    answers[2].resolve();
    await last;
    vi.advanceTimersByTime(3000);
    expect(locks).toHaveBeenCalledOnce();
  });

  it('a question, until it is answered', async () => {
    const locks = watch(1);
    const answer = Promise.withResolvers<void>();
    const asked = SystemPrompts.during(() => answer.promise);
    leave();
    comeBack();
    answer.resolve();
    await asked;
    expect(locks).not.toHaveBeenCalled();
    vi.advanceTimersByTime(2000);
    // The answer has ended the prompt, so this blur locks without waiting for the five minutes to
    // pass.
    leave();
    expect(locks).toHaveBeenCalledOnce();
  });
});

it('locks when the window is left from a frame in the page, but not while somebody works there', () => {
  const locks = watch(1);
  const frame = document.createElement('iframe');
  document.body.append(frame);
  onTestFinished(() => frame.remove());
  frame.focus();
  // A document counts as focused while a frame in it is. Leaving from the frame brings the window
  // no second blur, so only the look each second can find out.
  const hasFocus = vi.spyOn(document, 'hasFocus').mockReturnValue(true);
  window.dispatchEvent(new Event('blur'));
  vi.advanceTimersByTime(minute);
  expect(locks).not.toHaveBeenCalled();
  hasFocus.mockReturnValue(false);
  vi.advanceTimersByTime(minute);
  expect(locks).toHaveBeenCalledOnce();
});

// Each row has a name, the time away, what comes before it and the locks expected. The timeout is
// one minute and a photo excuses five: 4 - 5 counts as 0 and doesn't lock, 7 - 5 = 2 does.
it.each([
  ['a while', 2 * minute, () => undefined, 1],
  ['a moment', minute / 2, () => undefined, 0],
  ['a photo', 4 * minute, choosePhoto, 0],
  ['a photo, and elsewhere from there', 7 * minute, choosePhoto, 1],
])('locks a phone that comes back after %s, or not', (_, away, before, expected) => {
  const phone = { pause: new Subject<void>(), resume: new Subject<number>() };
  const locks = vi.fn();
  const subscription = watchReturns(phone, () => minute).subscribe(locks);
  onTestFinished(() => subscription.unsubscribe());
  before();
  phone.pause.next();
  vi.advanceTimersByTime(away);
  phone.resume.next(away);
  expect(locks).toHaveBeenCalledTimes(expected);
  // The photo was taken then.
  phone.pause.next();
  // The first return has forgotten the photo, so these two minutes count in full, though the clock
  // has not moved: the number from the phone decides.
  phone.resume.next(2 * minute);
  expect(locks).toHaveBeenCalledTimes(expected + 1);
});
