import { Component, computed, inject } from '@angular/core';
import { isNotNull } from '@sdk';
import { FieldDescriptionServiceProvider } from '@library/display/field-description-service';
import { DataDisplayList } from '@library/display/list/data-display-list';
import { FieldView } from '@library/form-engine/field-host/field-view';

/** The value of a field where it can only be read. */
@Component({
  selector: 'kn-field-description',
  imports: [DataDisplayList],
  template: `<kn-data-display-list class="large" [items]="items()" />`,
  // The options that were not chosen stand on paper alone: an arrow beside an answer, or a word in its place, looks as if
  // one could change it.
  styles: `
    :host ::ng-deep kn-data-display-options :is(kn-expander-button, span.soft) {
      display: none;
    }

    :host ::ng-deep kn-data-display-options .header {
      min-height: 0;
      margin-block: 0;
    }
  `,
})
export class FieldDescription extends FieldView {
  private readonly descriptions = inject(FieldDescriptionServiceProvider);

  protected readonly items = computed(() =>
    (this.descriptions.transform(this.content, this.field, this.scope) ?? []).filter(isNotNull),
  );
}
