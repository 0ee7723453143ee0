import { Directive, ElementRef, afterNextRender, inject } from '@angular/core';

const focusable = 'input, select, textarea, button, a[href], [tabindex], [contenteditable]';

/**
 * Takes the keyboard focus once shown: the host itself, or the last of its elements that can have it (the first
 * with the attribute `focus-first`).
 */
@Directive({ selector: '[knAutofocus]' })
export class Autofocus {
  private readonly host: HTMLElement = inject(ElementRef).nativeElement;

  constructor() {
    afterNextRender(() => this.target()?.focus({ preventScroll: true }));
  }

  private target(): HTMLElement | undefined {
    if (takesFocus(this.host)) return this.host;
    const inside = [...this.host.querySelectorAll<HTMLElement>('*')].filter(takesFocus);
    return inside.at(this.host.getAttribute('focus-first') ? 0 : -1);
  }
}

function takesFocus(element: HTMLElement): boolean {
  const { disabled } = element as HTMLInputElement;
  return element.matches(focusable) && !disabled && !element.hidden && element.tabIndex !== -1;
}
