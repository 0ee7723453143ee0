/*
 * Lets the user edit the filter values of an advanced search in a dialog of its own. The inputs
 * write into a private copy of the values, and the two buttons decide its fate: Cancel closes with
 * nothing, Select closes with the copy. The opener's own values therefore stay as they were until
 * it takes over the result. The template reads the filter manager from the data it was opened
 * with, so an opener may pass a getter there and supply the manager later.
 */
import { Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { CloseButton } from '@library/kit/modal/close-button/close-button';
import { Modal } from '@library/kit/modal/modal';
import { Panel } from '@library/kit/panel/panel';
import type { FilterValues } from '../../filters/filter-entry';
import { FilterInputs } from '../../filters/filter-inputs/filter-inputs';
import type { DataSourceAdvancedSearchConfig } from '../advanced-search-config';

/** Sets the filters of a search, and closes with them. */
@Component({
  selector: 'kn-data-source-advanced-search-filters-modal',
  imports: [CloseButton, FilterInputs, Panel, TranslatePipe],
  template: `
    <header class="kn-app-bar">
      <kn-close-button />
      <h2>{{ commonTK.FiltersLabel | translate }}</h2>
    </header>
    <kn-panel><kn-filter-inputs [manager]="data.filterManager" [value]="values" /></kn-panel>
    <footer>
      <button type="button" class="kn-button tertiary" (click)="runtime.close()">
        {{ keys.ActionCancel | translate }}
      </button>
      <button type="button" class="kn-button" (click)="runtime.close(values)">
        {{ keys.ActionSelect | translate }}
      </button>
    </footer>
  `,
  styleUrl: '../../../inputs/picker-modal.css',
  host: { class: 'kn-form-card' },
})
export class AdvancedSearchFiltersModal extends Modal<DataSourceAdvancedSearchConfig, FilterValues> {
  protected readonly keys = SharedTermsTK;
  protected readonly commonTK = CommonTK;
  /** A copy, since editing writes into it. */
  protected readonly values = structuredClone(this.data.filterValues);
}
