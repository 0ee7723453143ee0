import { PageLife } from '@library/foundation/device/page-life';
import { SystemPrompts } from '@library/foundation/device/system-prompts';
import { Observable, Subject, merge } from 'rxjs';

const uses = ['keydown', 'input', 'pointerdown', 'pointermove', 'wheel', 'scroll', 'touchmove'] as const;

/** "Immediately" stands for leaving the window: nobody could type between two locks. */
const immediately = 1;

/** How often to look at the clock: a device wakes up late, and the user may have chosen another time. */
const glance = 1000;

/** A camera takes its time; whoever is longer away has gone elsewhere. */
const longestPrompt = 300_000;

/** The hand still moves when a chooser opens. */
const opening = 1000;

/** Asks for the lock when nobody has used the page for a time, and when its window is left. */
export function watchUse(getTimeout: () => number | undefined): Observable<void> {
  return new Observable((locks) => {
    const listeners = new AbortController();
    const { signal } = listeners;
    let lastUse = Date.now();
    /** Since then something of the system lies over the page, as far as anybody knows. */
    let promptedAt = -Infinity;
    let isAtPrompt = false;
    let isInFrame = false;
    let timer: ReturnType<typeof setTimeout>;

    const lock = () => {
      lastUse = Date.now();
      isAtPrompt = isInFrame = false;
      locks.next();
    };
    // The clock counts, not the timer: it stands still while the device sleeps.
    const getTimeLeft = () => {
      const timeout = getTimeout() ?? Infinity;
      return timeout > immediately ? lastUse + timeout - Date.now() : Infinity;
    };
    const isPrompted = () => Date.now() - promptedAt < longestPrompt;
    const look = () => {
      clearTimeout(timer);
      // Somebody may have set the clock back.
      [lastUse, promptedAt] = [lastUse, promptedAt].map((time) => Math.min(time, Date.now()));
      if (isPrompted()) lastUse = Date.now();
      // Nobody tells when the user goes elsewhere from there.
      else if (isAtPrompt || (isInFrame && !document.hasFocus()) || getTimeLeft() <= 0) lock();
      timer = setTimeout(look, Math.min(getTimeLeft(), glance));
    };
    const use = () => {
      if (!isPrompted()) look();
      // A hand may move beside an open chooser, whose file may also arrive before the focus does.
      else if (!isAtPrompt && Date.now() - promptedAt > opening) promptedAt = -Infinity;
      lastUse = Date.now();
    };
    const leave = () => {
      isAtPrompt = isPrompted();
      isInFrame =
        document.activeElement instanceof HTMLIFrameElement && document.visibilityState === 'visible';
      if (!isAtPrompt && !isInFrame) lock();
    };
    const comeBack = () => {
      look();
      isAtPrompt = isInFrame = false;
    };

    for (const type of uses) document.addEventListener(type, use, { capture: true, passive: true, signal });
    const life = PageLife.away.subscribe(leave);
    life.add(merge(PageLife.back, PageLife.cameBack).subscribe(comeBack));
    life.add(SystemPrompts.opened.subscribe(() => (promptedAt = Date.now())));
    life.add(SystemPrompts.closed.subscribe(() => (promptedAt = -Infinity)));
    look();
    return () => {
      listeners.abort();
      life.unsubscribe();
      clearTimeout(timer);
    };
  });
}

interface Phone {
  pause: Subject<void>;
  resume: Subject<number>;
}

/** Asks for the lock when a phone brings the application back after the time, without what a photo took of it. */
export function watchReturns(phone: Phone, getTimeout: () => number | undefined): Observable<void> {
  return new Observable((locks) => {
    let promptedAt = -Infinity;
    let excused = 0;
    const forget = () => (promptedAt = -Infinity);
    const use = () => Date.now() - promptedAt > opening && forget();

    document.addEventListener('pointerdown', use, { capture: true, passive: true });
    const life = SystemPrompts.opened.subscribe(() => (promptedAt = Date.now()));
    life.add(SystemPrompts.closed.subscribe(forget));
    life.add(
      phone.pause.subscribe(() => (excused = Date.now() - promptedAt < longestPrompt ? longestPrompt : 0)),
    );
    life.add(
      phone.resume.subscribe((away) => {
        forget();
        if (Math.max(away - excused, 0) >= (getTimeout() ?? Infinity)) locks.next();
      }),
    );
    return () => {
      document.removeEventListener('pointerdown', use, { capture: true });
      life.unsubscribe();
    };
  });
}
