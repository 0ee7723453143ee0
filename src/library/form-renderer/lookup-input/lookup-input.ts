/*
 * Lets the user answer a field with one record, in three ways: by typing, by scanning a code, or
 * in the advanced search dialog. Each of them ends in `answer`, and the searches and scans run
 * through the form field service, whose warning carries a failure. `code` remembers a scan that
 * failed and so decides whether a retry repeats the scan or the typed search.
 */
import { Component, OnInit, computed, inject, viewChild } from '@angular/core';
import { AstNode, DataSeed, isDataSeed } from '@sdk';
import { askAgain } from '@library/foundation/device/ask-again';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { DataSearch } from '@library/data/data-search';
import { DataSeedMappingsDisplay } from '@library/display/list/data-seed-mappings-display';
import {
  DataSourceAdvancedSearchConfig,
  offersFilters,
} from '@library/filters-tables/advanced-search/advanced-search-config';
import { AdvancedSearchButton } from '@library/filters-tables/advanced-search/advanced-search-button/advanced-search-button';
import { FormFieldService } from '@library/form-engine/behaviours/form-field-service';
import { FormSettings } from '@library/form-engine/form/form-settings';
import { Autocomplete } from '@library/inputs/autocomplete/autocomplete';
import { BarcodeScanner } from '@library/inputs/barcode-scanner/barcode-scanner';
import { SeedChooser } from '../data-seeds-modal/seed-chooser';
import { FieldInput, FieldInputConnection } from '../field-input';
import { LabelNotes } from '../label-notes';

/** One record of the field's data source, found by typing or by its barcode, and what it says of itself. */
@Component({
  selector: 'kn-lookup-input',
  imports: [
    AdvancedSearchButton,
    Autocomplete,
    BarcodeScanner,
    DataSeedMappingsDisplay,
    FieldInputConnection,
    LabelNotes,
  ],
  template: `
    @if (field.sourceConfig) {
      <kn-autocomplete
        nameProperty="_display"
        [knFieldInput]="this"
        [label]="field.label"
        [placeholder]="field.placeholder"
        [minSearchLength]="minSearchLength"
        [options]="seeds.found()"
        [inProgress]="seeds.isRunning()"
        (searchChange)="seeds.search($event)"
      >
        <kn-label-notes [field]="this" />
        @if (advancedSearch; as config) {
          <kn-data-source-advanced-search
            actions
            [config]="config"
            [disabled]="isDisabled()"
            (valueChange)="answer($event)"
          />
        }
        @if (field.dataCapture?.barcode) {
          <kn-barcode-scanner actions [disabled]="isDisabled()" (valueChange)="scan($event)" />
        }
      </kn-autocomplete>
      @if (seed(); as seed) {
        <kn-data-seed-mappings-display [sourceConfig]="field.sourceConfig" [dataSeed]="seed" />
      }
    }
  `,
  styles: `
    kn-data-seed-mappings-display:not(:empty) {
      margin-top: 0.75rem;
    }
  `,
})
export class LookupInput extends FieldInput implements OnInit {
  private readonly settings = inject(FormSettings);
  private readonly rules = inject(FormFieldService);
  private readonly chooser = inject(SeedChooser);
  private readonly input = viewChild(Autocomplete);

  protected readonly minSearchLength = this.settings.dataSourceMinSearchLength ?? 0;
  /** Scanned, and could not be looked up. */
  private code?: string;
  /**
   * A search by text supersedes a failed scan. If the code were kept, a later retry would look up
   * the old code instead of the text.
   */
  protected readonly seeds = new DataSearch((text) => {
    this.code = undefined;
    return this.rules.search(text);
  });
  /**
   * Content that is not a record gives undefined, and the details below the box are then not
   * drawn.
   */
  protected readonly seed = computed(() => (isDataSeed(this.content) ? this.content : undefined));

  /** Keeps the chosen filters from one search to the next. */
  protected advancedSearch?: DataSourceAdvancedSearchConfig;

  constructor() {
    super();
    // Repeats a typed search by itself, but not a scan: while `code` is set, the second function
    // stops before `repeat`, and the scan waits for `retry`.
    askAgain(
      () => this.rules.warning?.message()?.failure,
      () => this.code === undefined && this.seeds.repeat(),
    );
  }

  ngOnInit(): void {
    const { sourceConfig } = this.field;
    // Without filters to offer, `advancedSearch` stays undefined and the template leaves the
    // dialog's button out.
    if (!offersFilters(sourceConfig)) return;
    this.advancedSearch = {
      sourceConfig,
      dataLoaderFactory: this.settings.dataLoaderFactory,
      requestAnalytics: this.rules.requestAnalytics,
      minSearchLength: this.settings.dataSourceMinSearchLength,
      search: (text, filter) => this.searchInDialog(text, filter),
      filterValues: {},
    };
  }

  /**
   * After a failed scan of "T" this scans "T" again; otherwise the autocomplete repeats its own
   * text. Without a source the autocomplete is not drawn, hence the optional call.
   */
  retry(): void {
    if (this.code) void this.scan(this.code);
    else this.input()?.searchAgain();
  }

  /** The message below the field lies under the dialog, which has to tell it, too. */
  private async searchInDialog(text: string, filter?: AstNode): Promise<DataSeed[] | undefined> {
    // An empty list is truthy and counts as a result. Only a missing one leads to the warning,
    // which is read after the search has ended; if it names no failure, undefined is passed on.
    const found = await this.rules.search(text, undefined, undefined, filter);
    const failure = found ? undefined : this.rules.warning?.message()?.failure;
    if (failure) throw failure;
    return found;
  }

  protected scan(code: string): Promise<void> {
    return this.rules.scan(code, async (found) => {
      // Undefined means that the lookup failed, so the code is kept for `retry`. An empty list is
      // a successful lookup and clears it, with a note to the user.
      this.code = found ? undefined : code;
      if (!found) return;
      if (!found.length) this.input()!.say(CommonTK.ScanNothingFoundMessage, { code });
      // Choosing nothing leaves the former answer as it is.
      const seed = await this.chooser.choose(found, this.field);
      if (seed) this.answer(seed);
    });
  }
}
