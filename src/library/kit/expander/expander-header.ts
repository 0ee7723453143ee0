import { Component, inject } from '@angular/core';
import { ExpanderButton } from '../expander-button/expander-button';
import { Expander } from './expander';

/** The header of a `kn-expander`, with its button. Classes on it: `padded`; `primary` for plain text. */
@Component({
  // eslint-disable-next-line @angular-eslint/component-selector
  selector: '[expanderHeader]',
  imports: [ExpanderButton],
  template: `
    @if (!expander.actionBtn()) {
      <kn-expander-button class="wide" [isExpanded]="expander.isOpen()" (click)="expander.toggle()" />
    }
    <ng-content />
    @if (expander.actionBtn()) {
      <kn-expander-button
        class="wide"
        actionBtn
        [isExpanded]="expander.isOpen()"
        (click)="expander.toggle()"
      />
    }
  `,
  styleUrl: './expander-header.css',
})
export class ExpanderHeader {
  protected readonly expander = inject(Expander);
}
