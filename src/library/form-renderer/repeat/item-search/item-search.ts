/*
 * Turns typed text or a scanned code into data seeds and emits the one the user settles on, while
 * adding it to the list is left to the parent. Typed text runs through seeds and the result list
 * to pick, a scanned code through scan and the chooser. Both ask the same field service with the
 * same context and drop duplicates by the same rule. The field code remembers a scan without a
 * result, so that a retry knows which of the two ways to repeat.
 */
import { Component, ElementRef, booleanAttribute, inject, input, output, viewChild } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { DataSeed, isDataSeed } from '@sdk';
import { askAgain } from '@library/foundation/device/ask-again';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { focusQuietly } from '@library/kit/modal/quiet-focus';
import { DataSearch } from '@library/data/data-search';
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
      [options]="seeds.found()"
      [inProgress]="seeds.isRunning()"
      (searchChange)="seeds.search($event)"
      (valueChange)="pick($event)"
    >
      @if (field().dataCapture?.barcode) {
        <kn-barcode-scanner actions (valueChange)="scan($event)" />
      }
    </kn-search-result>
  `,
  styles: `
    @media print {
      :host {
        display: none;
      }
    }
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
  private readonly host: HTMLElement = inject(ElementRef).nativeElement;
  private readonly input = viewChild.required(SearchResult);

  protected readonly keys = CommonTK;
  protected readonly minSearchLength = inject(FormSettings).dataSourceMinSearchLength ?? 0;
  /** Scanned, and could not be looked up. */
  private code?: string;
  /**
   * A new text search makes an earlier failed scan obsolete, so code is cleared before the request
   * starts. A missing result is passed on as it is, because an empty list would read as "nothing
   * found".
   */
  protected readonly seeds = new DataSearch(async (text) => {
    this.code = undefined;
    const found = await this.rules.search(text, this.context);
    return found && this.withoutDuplicates(found);
  });

  /**
   * Repeats the text search on request, but not while a failed scan is kept, since the text in the
   * box is then not what failed.
   */
  constructor() {
    askAgain(
      () => this.rules.warning?.message()?.failure,
      () => this.code === undefined && this.seeds.repeat(),
    );
  }

  retry(): void {
    if (this.code) void this.scan(this.code);
    else this.input().searchAgain();
  }

  protected pick(option: unknown): void {
    // The result list hands over an untyped value, so anything that is not a seed ends here
    // without taking the focus.
    if (!isDataSeed(option)) return;
    // The window of the new item, if there is one, gives the focus back.
    focusQuietly(this.host.querySelector('input')!);
    this.picked.emit(option);
  }

  protected scan(code: string): Promise<void> {
    const take = async (found?: DataSeed[]) => {
      // An empty list counts as an answer and clears the code; a missing one keeps it for retry.
      this.code = found ? undefined : code;
      if (!found) return;
      if (!found.length) this.input().say(CommonTK.ScanNothingFoundMessage, { code });
      const seed = await this.chooser.choose(this.withoutDuplicates(found), this.field());
      if (seed) this.picked.emit(seed);
    };
    return this.rules.scan(code, take, this.context);
  }

  private get context(): object {
    return { self: null, scope: this.scope() };
  }

  private withoutDuplicates(seeds: DataSeed[]): DataSeed[] {
    // With items a and b in the list, a search that finds b and c offers just c if the field
    // avoids duplicates.
    const present = new Set(this.items().map(({ record }) => record['_id']));
    return this.field().avoidDuplicates ? seeds.filter(({ _id }) => !present.has(_id)) : seeds;
  }
}
