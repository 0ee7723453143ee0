import { Component, input } from '@angular/core';

/** Page elements alone: what no form can open faster than. */
@Component({
  selector: 'bench-bare-form',
  template: `
    @for (name of names(); track name) {
      <div>
        <label>{{ name }} <input /></label>
      </div>
    }
  `,
})
export class BareForm {
  readonly names = input.required<string[]>();
}
