/*
 * Offers the full form or the summary as radio options and closes with the answer as a boolean.
 * Confirming turns the chosen value into true or false, while cancelling closes without a value,
 * so a caller must tell undefined from false: the first means don't print, the second means the
 * full form.
 */
import { Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { KnControl } from '@library/controls/kn-control';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { Radio } from '@library/inputs/radio/radio';
import { Autofocus } from '@library/kit/autofocus/autofocus';
import { Modal } from '@library/kit/modal/modal';

/** Asks how to print a form; closes with true for the summary. */
@Component({
  selector: 'kn-print-form-select-style-modal',
  imports: [Autofocus, Radio, TranslatePipe],
  template: `
    <header class="kn-app-bar flat">
      <h2>{{ common.LabelPrintForm | translate }}</h2>
    </header>
    <section>
      <kn-radio
        [label]="common.MessagePrintForm | translate"
        [options]="options"
        valueProperty="isSummary"
        [control]="choice"
      />
    </section>
    <footer>
      <button type="button" class="kn-button tertiary" (click)="runtime.close()">
        {{ shared.ActionCancel | translate }}
      </button>
      <button type="button" class="kn-button" knAutofocus (click)="runtime.close(!!choice.value)">
        {{ shared.ActionConfirm | translate }}
      </button>
    </footer>
  `,
  styleUrl: '../../kit/modal/message-modal.css',
  host: { class: 'kn-form-card' },
})
export class PrintFormSelectStyleModal extends Modal<undefined, boolean> {
  /**
   * Has to stand above `options`, whose initializer calls it: fields are set in the order they are
   * written.
   */
  private readonly text = injectText();

  protected readonly common = CommonTK;
  protected readonly shared = SharedTermsTK;
  protected readonly choice = new KnControl(null, null, null, false);
  /**
   * `valueProperty` in the template names `isSummary`, so the control holds that boolean and not
   * the whole option. Choosing the summary closes with true.
   */
  protected readonly options = [
    { name: this.text(CommonTK.LabelFullForm), isSummary: false },
    { name: this.text(CommonTK.LabelSummary), isSummary: true },
  ];
}
