/*
 * Lets the user look up one record by text, narrowed by filters, and closes with the record
 * picked. The filter manager and the filter values live twice: in signals, which the view and the
 * search read, and on the config that was passed in, which outlives the modal. A manager missing
 * from the config is built in the background, and until then the search runs on text alone.
 * Filters are edited in a second modal, whose result is kept only if it was confirmed.
 */
import { Component, inject, signal, viewChild } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { DataSeed } from '@sdk';
import { DataSearch } from '@library/data/data-search';
import { DataSeedMappingsDisplay } from '@library/display/list/data-seed-mappings-display';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { Autocomplete } from '@library/inputs/autocomplete/autocomplete';
import { Icon } from '@library/kit/icon/icon';
import { CloseButton } from '@library/kit/modal/close-button/close-button';
import { Modal } from '@library/kit/modal/modal';
import { ModalService } from '@library/kit/modal/modal.service';
import { Panel } from '@library/kit/panel/panel';
import { FilterDisplay } from '../../filters/filter-display/filter-display';
import type { FilterValues } from '../../filters/filter-entry';
import type { DataSourceAdvancedSearchConfig } from '../advanced-search-config';
import { AdvancedSearchFiltersModal } from '../advanced-search-filters-modal/advanced-search-filters-modal';
import { DataSourceAdvancedSearchFilterAdapter } from '../data-source-advanced-search-filter-adapter';

/** Finds one record by its text among those that the filters leave, and closes with it. */
@Component({
  selector: 'kn-data-source-advanced-search-modal',
  imports: [Autocomplete, CloseButton, DataSeedMappingsDisplay, FilterDisplay, Icon, Panel, TranslatePipe],
  templateUrl: './advanced-search-modal.html',
  styleUrl: '../../../inputs/picker-modal.css',
  styles: `
    .fields {
      display: grid;
      gap: 1rem;
    }

    kn-data-seed-mappings-display {
      flex: 1;
    }
  `,
  host: { class: 'kn-form-card' },
})
export class AdvancedSearchModal extends Modal<DataSourceAdvancedSearchConfig, DataSeed> {
  private readonly modals = inject(ModalService);
  private readonly filterAdapter = inject(DataSourceAdvancedSearchFilterAdapter);

  private readonly field = viewChild.required(Autocomplete);

  protected readonly keys = SharedTermsTK;
  protected readonly commonTK = CommonTK;
  /**
   * Starts with the manager that the config already has, if any, and otherwise stays undefined
   * until loadFilters has built one.
   */
  protected readonly manager = signal(this.data.filterManager);
  protected readonly values = signal(this.data.filterValues);
  protected readonly picked = signal<DataSeed | undefined>(undefined);
  /**
   * Both signals are read when a search runs, not when this field is set up, so each request uses
   * the filters of that moment. Without a manager the second argument is undefined.
   */
  protected readonly seeds = new DataSearch((text) =>
    this.data.search(text, this.manager()?.toAstNode(this.values())),
  );

  constructor() {
    super();
    // Not awaited, since a constructor cannot wait; loadFilters catches its own errors, so no
    // rejection is left unhandled.
    if (!this.data.filterManager) void this.loadFilters();
  }

  protected pick(seed: unknown): void {
    // A cleared field gives null, which becomes undefined, so select then closes without a record.
    this.picked.set((seed as DataSeed | null) ?? undefined);
  }

  /** A text that was typed and not picked holds the first press up, and the field tells of it. */
  protected select(): void {
    if (this.field().control.valid) this.runtime.close(this.picked());
  }

  protected async setFilters(): Promise<void> {
    const { data, manager } = this;
    const values = await this.modals.openMedium(AdvancedSearchFiltersModal, {
      ...data,
      // It may open before the source is described.
      get filterManager() {
        // A getter placed after the spread replaces the copied property. It reads the signal each
        // time it is asked, so a manager that arrives while the filters modal is open still
        // reaches it.
        return manager();
      },
    });
    // A cancelled modal gives nothing, and the former filters stay.
    if (values) this.keep(values);
  }

  protected keep(values: FilterValues): void {
    // The fresh object matters: a signal ignores being set to the reference it already holds, so
    // values changed in place would go unnoticed.
    this.data.filterValues = { ...values };
    this.values.set(this.data.filterValues);
  }

  /** Without them one can still search by text. */
  private async loadFilters(): Promise<void> {
    try {
      // Stored on the config too, so that a modal opened later with the same config finds it and
      // skips the loading.
      this.data.filterManager = await this.filterAdapter.createManager(this.data);
      this.manager.set(this.data.filterManager);
    } catch (error) {
      console.error('AdvancedSearchModal.loadFilters', error);
    }
  }
}
