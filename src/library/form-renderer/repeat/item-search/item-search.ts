import { Component, booleanAttribute, inject, input, output, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { DataSeed, isDataSeed } from '@sdk';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { LatestTask } from '@library/foundation/latest-task';
import { RuntimeField } from '@library/data/runtime-definition';
import { FormFieldService } from '@library/form-engine/behaviours/form-field-service';
import { RepeatItem } from '@library/form-engine/field-node/repeat-items';
import { FormSettings } from '@library/form-engine/form/form-settings';
import { Scope } from '@library/form-engine/scope/scope';
import { BarcodeScanner } from '@library/inputs/barcode-scanner/barcode-scanner';
import { SearchResult } from '@library/inputs/search-result/search-result';
import { SeedChooser } from '../../data-seeds-modal/seed-chooser';

/** Finds records of which items are made. */
@Component({
  selector: 'kn-item-search',
  imports: [BarcodeScanner, SearchResult, TranslatePipe],
  template: `
    <kn-search-result
      nameProperty="_display"
      blurOnSelect
      [placeholder]="field().addButtonLabel || (keys.SearchLabel | translate)"
      [minSearchLength]="minSearchLength"
      [disabled]="disabled()"
      [options]="found()"
      (searchChange)="search($event)"
      (valueChange)="pick($event)"
    >
      @if (field().dataCapture?.barcode) {
        <kn-barcode-scanner actions (valueChange)="scan($event)" />
      }
    </kn-search-result>
  `,
})
export class ItemSearch {
  /** The repeat. */
  readonly field = input.required<RuntimeField>();
  readonly items = input.required<readonly RepeatItem[]>();
  /** The record that holds the items. */
  readonly scope = input.required<Scope>();
  readonly disabled = input(false, { transform: booleanAttribute });
  readonly picked = output<DataSeed>();

  private readonly rules = inject(FormFieldService);
  private readonly chooser = inject(SeedChooser);
  private readonly searches = new LatestTask();
  private text = '';

  protected readonly keys = CommonTK;
  protected readonly minSearchLength = inject(FormSettings).dataSourceMinSearchLength ?? 0;
  protected readonly found = signal<DataSeed[] | undefined>(undefined);

  retry(): void {
    void this.search(this.text);
  }

  protected async search(text = ''): Promise<void> {
    this.text = text;
    // One that is overtaken answers nothing.
    const found = await this.searches.run(() => this.rules.search(text, this.context)).catch(() => null);
    if (found) this.found.set(this.withoutDuplicates(found));
  }

  protected pick(option: unknown): void {
    if (isDataSeed(option)) this.picked.emit(option);
  }

  protected async scan(code: string): Promise<void> {
    const found = this.withoutDuplicates(await this.rules.findAllBy(code, this.context));
    const seed = await this.chooser.choose(found, this.field());
    if (seed) this.picked.emit(seed);
  }

  private get context(): object {
    return { self: null, scope: this.scope() };
  }

  private withoutDuplicates(seeds: DataSeed[]): DataSeed[] {
    const present = new Set(this.items().map(({ record }) => record['_id']));
    return this.field().avoidDuplicates ? seeds.filter(({ _id }) => !present.has(_id)) : seeds;
  }
}
