import { Directive, ElementRef, effect, inject, input } from '@angular/core';

/** Shows a text; its markdown is not rendered yet. */
@Directive({ selector: '[markdownRenderer]' })
export class MarkdownRenderer {
  readonly markdownRenderer = input<string>();
  constructor() {
    const host: HTMLElement = inject(ElementRef).nativeElement;
    effect(() => (host.textContent = this.markdownRenderer() ?? ''));
  }
}
