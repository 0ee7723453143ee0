/*
 * Settles on one record out of several candidates, and opens a modal just where there is a real
 * choice.
 */
import { Service, inject } from '@angular/core';
import { DataSeed } from '@sdk';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { ModalService } from '@library/kit/modal/modal.service';
import { RuntimeField } from '@library/data/runtime-definition';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { DataSeedsModal } from './data-seeds-modal';

/** Asks which record is meant where a barcode has found several. */
@Service()
export class SeedChooser {
  private readonly modals = inject(ModalService);
  private readonly text = injectText();

  async choose(dataSeeds: DataSeed[], field: RuntimeField): Promise<DataSeed | undefined> {
    // No records give undefined and a single one is returned as it is, both without a modal; from
    // two on the user decides.
    if (dataSeeds.length < 2) return dataSeeds[0];
    const label = this.text(SharedTermsTK.ActionSelect);
    return this.modals.openMedium(DataSeedsModal, { label, dataSeeds, field });
  }
}
