import { Observable } from 'rxjs';

const uses = ['keydown', 'input', 'pointerdown', 'pointermove', 'wheel', 'scroll', 'touchmove'] as const;
/** How soon after it the window loses the focus to a chooser that the application itself has opened. */
const ownBlur = 1000;
/** "Immediately" stands for leaving the window: nobody could type between two locks. */
const immediately = 1;

/** Asks for the lock when nobody has used the page for a time, and when its window is left. */
export function watchUse(getTimeout: () => number | undefined): Observable<void> {
  return new Observable((locks) => {
    const listeners = new AbortController();
    const { signal } = listeners;
    let lastUse = Date.now();
    let chooserOpened = -Infinity;
    let isPrinting = false;
    let timer: ReturnType<typeof setTimeout> | undefined;

    const lock = () => {
      lastUse = Date.now();
      locks.next();
    };
    const isOver = () => {
      const timeout = getTimeout() ?? Infinity;
      return timeout > immediately && Date.now() - lastUse >= timeout;
    };
    const wait = () => {
      clearTimeout(timer);
      const timeout = getTimeout();
      if (!timeout || timeout <= immediately) return;
      // A longer time than a timer can hold is looked at again then.
      const left = Math.min(lastUse + timeout - Date.now(), 2 ** 31 - 1);
      timer = setTimeout(
        () => {
          if (isOver()) lock();
          wait();
        },
        Math.max(left, 0),
      );
    };
    // The clock counts, not the timer: it stands still while the device sleeps.
    const use = () => {
      if (isOver()) lock();
      lastUse = Date.now();
    };
    const leave = () => {
      const isOwn = isPrinting || Date.now() - chooserOpened < ownBlur;
      if (!isOwn && !(document.activeElement instanceof HTMLIFrameElement)) lock();
    };

    for (const type of uses) document.addEventListener(type, use, { capture: true, passive: true, signal });
    const noteChooser = ({ target }: Event) => {
      if (target instanceof HTMLInputElement && target.type === 'file') chooserOpened = Date.now();
    };
    document.addEventListener('click', noteChooser, { capture: true, signal });
    window.addEventListener('beforeprint', () => (isPrinting = true), { signal });
    window.addEventListener('afterprint', () => (isPrinting = false), { signal });
    window.addEventListener('blur', leave, { signal });
    wait();
    return () => {
      listeners.abort();
      clearTimeout(timer);
    };
  });
}
