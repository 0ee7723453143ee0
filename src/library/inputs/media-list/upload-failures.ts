import { Service, inject } from '@angular/core';
import { asWritten } from '@library/foundation/dictionaries/as-written';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { ModalService } from '@library/kit/modal/modal.service';

/** Names the files that could not be uploaded, one alert for each reason, one after another. */
@Service()
export class UploadFailures {
  private readonly modals = inject(ModalService);
  private readonly text = injectText();
  private readonly untold = new Map<string, string[]>();
  private isTelling = false;

  async tell(reason: string, fileName: string): Promise<void> {
    this.untold.set(reason, [...(this.untold.get(reason) ?? []), fileName]);
    if (this.isTelling) return;
    this.isTelling = true;
    // A lost connection ends many uploads within a moment.
    await new Promise((resolve) => setTimeout(resolve, 200));
    for (const [reason, names] of this.untold) {
      this.untold.delete(reason);
      await this.modals.openAlert({
        title: this.text(CommonTK.UploadErrorAlertTitle),
        message: [this.text(reason), ...names.map(asWritten)].join('\n\n'),
      });
    }
    this.isTelling = false;
  }
}
