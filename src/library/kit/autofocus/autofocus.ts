import { Directive, ElementRef, afterNextRender, inject } from '@angular/core';
import { AtWork } from '@library/foundation/device/at-work';
import { isTabStop, tabStopsIn } from './tab-stops';

/**
 * Takes the keyboard focus once shown: the host itself, or the last of its elements that can have it (the first
 * with the attribute `focus-first`). A button does so only for who asked for it: the next key of anybody else would
 * press it.
 */
@Directive({ selector: '[knAutofocus]' })
export class Autofocus {
  private readonly host: HTMLElement = inject(ElementRef).nativeElement;

  constructor() {
    afterNextRender(() => {
      const target = this.target();
      if (AtWork.hasAsked || !target?.matches('button')) target?.focus({ preventScroll: true });
    });
  }

  private target(): HTMLElement | undefined {
    if (isTabStop(this.host)) return this.host;
    return tabStopsIn(this.host).at(this.host.getAttribute('focus-first') ? 0 : -1);
  }
}
