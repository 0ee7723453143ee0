import { DestroyRef, ElementRef, inject } from '@angular/core';

const name = '--kn-toasts';

/** Tells the page how much of its lower end the toasts cover: what scrolls leaves as much room after its end. */
export function announceToastSpace(): void {
  const toasts: HTMLElement = inject(ElementRef).nativeElement;
  const { style } = document.documentElement;
  const observer = new ResizeObserver(() => {
    const { clientHeight, offsetHeight, scrollHeight } = toasts;
    toasts.classList.toggle('full', scrollHeight > clientHeight);
    if (offsetHeight) style.setProperty(name, `calc(${offsetHeight}px + 2.5rem)`);
    else style.removeProperty(name);
  });
  observer.observe(toasts);
  inject(DestroyRef).onDestroy(() => {
    observer.disconnect();
    style.removeProperty(name);
  });
}
