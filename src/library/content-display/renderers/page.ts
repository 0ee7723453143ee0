/*
 * Draws a page whose fields already carry their values, with one field host for each. No separate
 * compound is needed, and no labels are worked out. The note that nothing is here is part of the
 * markup of each page, so the styles decide whether it is seen.
 */
import { Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { FieldHost } from '@library/form-engine/field-host/field-host';
import { RuntimePage } from '../runtime-definition-transformer';
import { PageComponentRegistry } from './content-registries';
import { KnPageComponentRegistry, provideDisplays } from './display-registries';

/** A published page. */
@Component({
  selector: 'kn-page',
  imports: [FieldHost, TranslatePipe],
  template: `
    @if (page(); as page) {
      <div [class]="classList()">
        @for (field of page.fields; track field) {
          <kn-field
            [class]="field.template && field.type + '--' + field.template"
            [field]="field"
            [content]="field.value"
          />
        }
        <p class="nothing">{{ keys.LabelNothingHere | translate }}</p>
      </div>
    }
  `,
  styleUrl: './page.css',
  providers: [provideDisplays(PageComponentRegistry, KnPageComponentRegistry)],
})
export class Page {
  /**
   * Null draws nothing, not even the note. Fields are tracked by identity, so new field objects
   * get new hosts.
   */
  readonly page = input<RuntimePage | null>();
  /**
   * A list passed in replaces both defaults.
   */
  readonly classList = input(['page-wrap', 'body-copy']);

  protected readonly keys = CommonTK;
}
