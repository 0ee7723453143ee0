import { Component, input } from '@angular/core';
import { KnControl } from '@library/controls/kn-control';

/** Stands beside the label of what must be filled; readers of the screen learn it from the field. */
@Component({
  selector: 'kn-required-mark',
  template: `{{ control().isRequired ? '*' : '' }}`,
  styles: ':host { margin-inline-start: 0.25em }',
  host: { 'aria-hidden': 'true' },
})
export class RequiredMark {
  readonly control = input.required<KnControl>();
}
