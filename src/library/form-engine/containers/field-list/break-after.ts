import { Component } from '@angular/core';

/** Ends the row of fields that it follows. */
@Component({
  selector: 'kn-break-after',
  template: '',
  styles: `
    :host {
      grid-column: 1 / -1;

      /* An empty row still has a gap. */
      margin-top: calc(-1 * var(--kn-grid-gap));
    }
  `,
})
export class BreakAfter {}
