/*
 * Shows the label of a field with what was chosen in it and, where the field has a source, the
 * values mapped from that source. The inputs field and content come from FieldDisplay, scope is
 * added here, and two computed signals derive from them what the template draws: the chosen values
 * and the seed for the mappings.
 */
import { Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { DataSeed, FieldType } from '@sdk';
import { DataDisplay } from '@library/display/components/data-display';
import { FieldDescriptionServiceProvider } from '@library/display/field-description-service';
import { DataDisplayList } from '@library/display/list/data-display-list';
import { DataSeedMappingsDisplay } from '@library/display/list/data-seed-mappings-display';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { Help } from '@library/kit/help/help';
import { FieldDisplay } from '../fields/field-display';

/**
 * Only for these types is the content read as a data seed; for others the mappings display gets
 * null.
 */
const seeds = [FieldType.Choice, FieldType.Lookup];

/** What was chosen in a field, with the options that were not, or with what its source says of it. */
@Component({
  selector: 'kn-choice-description',
  imports: [DataDisplay, DataDisplayList, DataSeedMappingsDisplay, Help, TranslatePipe],
  template: `
    @if (field(); as field) {
      <kn-data-display-list>
        <dt>
          {{ field.shortLabel ?? field.label }}
          @if (field.help) {
            <kn-help class="small" [about]="field.label" [content]="field.help" />
          }
        </dt>
        <dd>
          @for (value of chosen(); track $index) {
            <kn-data-display [data]="value" />
          } @empty {
            {{ keys.LabelNothingSelected | translate }}
          }
        </dd>
      </kn-data-display-list>
      @if (field.sourceConfig; as sourceConfig) {
        <kn-data-seed-mappings-display [sourceConfig]="sourceConfig" [dataSeed]="seed()" />
      }
    }
  `,
})
export class ChoiceDescription extends FieldDisplay {
  readonly scope = input<unknown>();

  private readonly descriptions = inject(FieldDescriptionServiceProvider);
  protected readonly keys = CommonTK;

  /** The first row is the choice itself; the others repeat what its source says. */
  protected readonly chosen = computed(() => {
    const field = this.field();
    const rows = field && this.descriptions.transform(this.content(), field, this.scope());
    // Brings one value, several or none into one list: 'B' gives ['B'], ['A', 'B'] stays as it is,
    // and a missing field, row or value gives [], which makes the template say that nothing is
    // selected. Because of ?? a 0 or false still counts as chosen.
    return [rows?.[0]?.data ?? []].flat();
  });
  protected readonly seed = computed(() => {
    const field = this.field();
    return field?.sourceConfig && seeds.includes(field.type) ? (this.content() as DataSeed | null) : null;
  });
}
