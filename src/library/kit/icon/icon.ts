import { Component, input } from '@angular/core';

/** Shows one symbol of the sprite; classes on the element choose its size and colour. */
@Component({
  selector: 'kn-icon',
  template: `
    <svg viewBox="0 0 28 28" aria-hidden="true" focusable="false">
      @if (name(); as name) {
        <use [attr.href]="'#' + name" />
      }
    </svg>
  `,
  styleUrl: './icon.css',
})
export class Icon {
  readonly name = input<string>();
}
