/*
 * Lists the records it is given as buttons and closes with the one that is pressed. The opener
 * hands everything over in the modal's data and receives the record as the modal's result; nothing
 * is loaded or changed here.
 */
import { Component, OnInit } from '@angular/core';
import { DataSeed } from '@sdk';
import { CloseButton } from '@library/kit/modal/close-button/close-button';
import { Modal } from '@library/kit/modal/modal';
import { Panel } from '@library/kit/panel/panel';
import { RuntimeField } from '@library/data/runtime-definition';
import { DataSeedMappingsDisplay } from '@library/display/list/data-seed-mappings-display';

export interface DataSeedsModalData {
  label: string;
  /**
   * Shown in this order; the modal closes with the very object whose button was pressed.
   */
  dataSeeds: readonly DataSeed[];
  /** Its data source says what is shown of each record. */
  field: RuntimeField;
}

/** Lets the user pick one of several records, and closes with it. */
@Component({
  selector: 'kn-data-seeds-modal',
  imports: [CloseButton, DataSeedMappingsDisplay, Panel],
  template: `
    <header class="kn-app-bar">
      <kn-close-button />
      <h2>{{ data.label }}</h2>
    </header>
    <kn-panel>
      <div class="kn-list">
        @for (seed of data.dataSeeds; track seed) {
          <button type="button" (click)="runtime.close(seed)">
            <kn-data-seed-mappings-display
              [showDisplayVisibleField]="true"
              [dataSeed]="seed"
              [sourceConfig]="data.field.sourceConfig"
            />
          </button>
        }
      </div>
    </kn-panel>
  `,
  styles: `
    kn-data-seed-mappings-display {
      flex: 1;
    }
  `,
  host: { class: 'kn-form-card' },
})
export class DataSeedsModal extends Modal<DataSeedsModalData, DataSeed> implements OnInit {
  ngOnInit(): void {
    // An empty list would leave nothing to press but the close button, so the modal closes at
    // once, without a record.
    if (!this.data.dataSeeds.length) this.runtime.close();
  }
}
