import { Component, computed } from '@angular/core';
import { isBlank } from '@library/foundation/records/is-blank';
import { chosenText } from './chosen-text';
import { FieldDisplay } from './field-display';

/** A value as it is stored; what was chosen by its name. */
@Component({
  selector: 'kn-text-display, kn-choice-display, kn-lookup-display',
  template: `
    @if (!isBlank(text())) {
      <p dir="auto">{{ text() }}</p>
    }
  `,
})
export class TextDisplay extends FieldDisplay {
  protected readonly isBlank = isBlank;
  protected readonly text = computed(() => chosenText(this.content()));
}
