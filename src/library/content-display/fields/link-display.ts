import { Component, computed } from '@angular/core';
import { FieldDisplay } from './field-display';

/** Names linked content. An application whose links lead there binds displays of its own. */
@Component({
  selector: 'kn-link-display',
  template: `{{ name() }}`,
  host: { class: 'body-copy' },
})
export class LinkDisplay extends FieldDisplay<Record<string, unknown>> {
  protected readonly name = computed(() => {
    const content = this.content() ?? {};
    return content['name'] || Object.entries(content).find(([key]) => !key.startsWith('_'))?.[1];
  });
}
