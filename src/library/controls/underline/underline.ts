import { Component } from '@angular/core';

/** The bar under a text field that has the focus; its host gives it the class "active". */
@Component({
  selector: 'kn-underline',
  template: '',
  styles: `
    :host {
      display: var(--input-underline-display, block);
      width: 100%;
      height: 0.125rem;
      background: var(--kn-mark);
      opacity: 0;
      transition: opacity 0.2s;
    }
    :host(.active) {
      opacity: 1;
    }
  `,
})
export class Underline {}
