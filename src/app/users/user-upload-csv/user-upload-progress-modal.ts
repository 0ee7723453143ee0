/*
 * Shows a spinner while a promise handed over by the opener is pending, and returns true when it
 * settles, by which the opener can tell the end of the work from an early closing.
 */
import { Component } from '@angular/core';
import { VeldraTK } from '@app/core/dictionaries/veldra';
import { Modal } from '@library/kit/modal/modal';
import { Spinner } from '@library/kit/spinner/spinner';
import { TranslatePipe } from '@ngx-translate/core';

/** Asks for patience until the upload that it is given has ended; closes earlier only when something else closes it. */
@Component({
  selector: 'kv-user-upload-progress-modal',
  imports: [Spinner, TranslatePipe],
  template: `
    <header class="kn-app-bar flat">
      <h2>{{ keys.UsersUploadModalTitle | translate }}</h2>
    </header>
    <p dialogMessage>{{ keys.UsersUploadModalMessage | translate }}</p>
    <kn-spinner />
  `,
  styles: `
    p {
      margin: 0;
      padding: 0 1rem;
    }

    kn-spinner {
      align-self: center;
      margin: 1.5rem;
    }
  `,
  host: { class: 'kn-form-card' },
})
export class UserUploadProgressModal extends Modal<Promise<unknown>, boolean> {
  protected readonly keys = VeldraTK;

  constructor() {
    super();
    const close = () => this.runtime.close(true);
    // A rejection closes the modal as well. Handling it here also keeps this branch of the promise
    // from being reported as unhandled; the error itself is left to whoever awaits the answer.
    this.data.then(close, close);
  }
}
