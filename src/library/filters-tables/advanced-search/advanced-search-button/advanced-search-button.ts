import { Component, booleanAttribute, inject, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { DataSeed } from '@sdk';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { loadPressed } from '@library/foundation/load-late';
import { Icon } from '@library/kit/icon/icon';
import { ModalService } from '@library/kit/modal/modal.service';
import type { DataSourceAdvancedSearchConfig } from '../advanced-search-config';

/** A button that brings one record of a source, found with the help of filters. */
@Component({
  selector: 'kn-data-source-advanced-search',
  imports: [Icon, TranslatePipe],
  template: `
    <button
      type="button"
      class="kn-action"
      [title]="keys.AdvancedSearchLabel | translate"
      [disabled]="disabled()"
      (click)="search()"
    >
      <kn-icon name="filter" />
    </button>
  `,
})
export class AdvancedSearchButton {
  readonly disabled = input(false, { transform: booleanAttribute });
  readonly config = input.required<DataSourceAdvancedSearchConfig>();
  readonly valueChange = output<DataSeed>();

  private readonly modals = inject(ModalService);
  protected readonly keys = CommonTK;

  protected async search(): Promise<void> {
    // The filters are more than the form that has this button needs to open.
    const { AdvancedSearchModal } = await loadPressed(
      () => import('../advanced-search-modal/advanced-search-modal'),
    );
    const seed = await this.modals.openMedium(AdvancedSearchModal, this.config());
    if (seed) this.valueChange.emit(seed);
  }
}
