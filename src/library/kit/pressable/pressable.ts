import { Directive, ElementRef, inject } from '@angular/core';

const natives = 'button, a[href]';

/** Lets the keyboard press an element that is no button. For directives that make any element clickable. */
@Directive({
  host: {
    class: 'kn-pressable',
    '(keydown.enter)': 'press($event)',
    '(keydown.space)': 'press($event)',
  },
})
export class Pressable {
  private readonly host: HTMLElement = inject(ElementRef).nativeElement;

  constructor() {
    if (this.host.matches(natives)) return;
    this.host.tabIndex = 0;
    this.host.role ??= 'button';
  }

  protected press(event: Event): void {
    if (event.target !== this.host || this.host.matches(natives)) return;
    event.preventDefault();
    this.host.click();
  }
}
