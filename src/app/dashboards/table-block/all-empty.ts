import { Component, input } from '@angular/core';

/** Takes the place of tables that all are empty: nothing is left to do. */
@Component({
  selector: 'kh-empty-module-message',
  template: `
    <img src="assets/svg/thumbs-up.svg" alt="" />
    <p>{{ message() }}</p>
  `,
  styles: `
    :host {
      display: grid;
      justify-items: center;
      gap: 1rem;
      padding: 2rem 1rem;
      text-align: center;
    }

    img {
      width: 4rem;
    }
  `,
})
export class AllEmpty {
  readonly message = input<string>();
}
