/*
 * Puts the expander's button before or after the projected header content and names it after that
 * content. Open state and the button's side both come from the enclosing `Expander`, so the header
 * holds nothing but the name.
 */
import { Component, ElementRef, afterNextRender, inject, signal } from '@angular/core';
import { ExpanderButton } from '../expander-button/expander-button';
import { Expander } from './expander';

/**
 * Shared by all headers, so that the ids made from it differ within the page.
 */
let headings = 0;

/** The header of a `kn-expander`, with its button. Classes on it: `padded`; `primary` for plain text. */
@Component({
  // eslint-disable-next-line @angular-eslint/component-selector
  selector: '[expanderHeader]',
  imports: [ExpanderButton],
  template: `
    @if (!expander.actionBtn()) {
      <kn-expander-button
        class="wide"
        [headingId]="headingId()"
        [heading]="text()"
        [isExpanded]="expander.isOpen()"
        (click)="expander.toggle()"
      />
    }
    <ng-content />
    @if (expander.actionBtn()) {
      <kn-expander-button
        class="wide"
        actionBtn
        [headingId]="headingId()"
        [heading]="text()"
        [isExpanded]="expander.isOpen()"
        (click)="expander.toggle()"
      />
    }
  `,
  styleUrl: './expander-header.css',
})
export class ExpanderHeader {
  protected readonly expander = inject(Expander);
  protected readonly headingId = signal<string | undefined>(undefined);
  /** Names the button where there is no heading. */
  protected readonly text = signal<string | undefined>(undefined);

  constructor() {
    const host: HTMLElement = inject(ElementRef).nativeElement;
    // The projected content is searched only once it is in the DOM. This happens a single time, so
    // a text that changes later doesn't rename a button named by `text`.
    afterNextRender(() => {
      const heading = host.querySelector('h1, h2, h3, h4, h5, h6');
      // A heading keeps an id it already has; only an empty one is filled. The button then refers
      // to that id, which also follows later changes of the heading's text.
      if (heading) this.headingId.set((heading.id ||= `kn-expander-heading-${++headings}`));
      else this.text.set(host.textContent.trim());
    });
  }
}
