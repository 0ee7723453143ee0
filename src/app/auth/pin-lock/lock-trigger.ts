import { Observable } from 'rxjs';

const uses = ['keydown', 'input', 'pointerdown', 'pointermove', 'wheel', 'scroll', 'touchmove'] as const;
/** How soon after it the window loses the focus to a chooser that the application itself has opened. */
const ownBlur = 1000;
/** "Immediately" stands for leaving the window: nobody could type between two locks. */
const immediately = 1;
/** How often to look at the clock: a device wakes up late, and the user may have chosen another time. */
const glance = 1000;

/** Asks for the lock when nobody has used the page for a time, and when its window is left. */
export function watchUse(getTimeout: () => number | undefined): Observable<void> {
  return new Observable((locks) => {
    const listeners = new AbortController();
    const { signal } = listeners;
    let lastUse = Date.now();
    let chooserOpened = -Infinity;
    let isPrinting = false;
    let isInFrame = false;
    let timer: ReturnType<typeof setTimeout>;

    const lock = () => {
      lastUse = Date.now();
      locks.next();
    };
    // The clock counts, not the timer: it stands still while the device sleeps.
    const getTimeLeft = () => {
      const timeout = getTimeout() ?? Infinity;
      return timeout > immediately ? lastUse + timeout - Date.now() : Infinity;
    };
    const look = () => {
      // Somebody may have set the clock back.
      lastUse = Math.min(lastUse, Date.now());
      // Nobody tells when a frame in the page loses the focus to another window.
      const isLeft = isInFrame && !document.hasFocus();
      if (isLeft) isInFrame = false;
      if (isLeft || getTimeLeft() <= 0) lock();
      timer = setTimeout(look, Math.min(getTimeLeft(), glance));
    };
    const use = () => {
      if (getTimeLeft() <= 0) lock();
      lastUse = Date.now();
    };
    const leave = () => {
      const isOwn = isPrinting || Date.now() - chooserOpened < ownBlur;
      isInFrame = document.activeElement instanceof HTMLIFrameElement;
      if (!isOwn && !isInFrame) lock();
    };

    for (const type of uses) document.addEventListener(type, use, { capture: true, passive: true, signal });
    const noteChooser = ({ target }: Event) => {
      if (target instanceof HTMLInputElement && target.type === 'file') chooserOpened = Date.now();
    };
    document.addEventListener('click', noteChooser, { capture: true, signal });
    window.addEventListener('beforeprint', () => (isPrinting = true), { signal });
    window.addEventListener('afterprint', () => (isPrinting = false), { signal });
    window.addEventListener('blur', leave, { signal });
    window.addEventListener('focus', () => (isInFrame = false), { signal });
    look();
    return () => {
      listeners.abort();
      clearTimeout(timer);
    };
  });
}
