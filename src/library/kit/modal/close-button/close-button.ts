/*
 * A button that ends the surrounding modal through the ModalRuntime which modalInjector provides,
 * so it works only inside a modal's content. The opener's promise settles with undefined, and no
 * guard is asked.
 */
import { Component, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { Icon } from '../../icon/icon';
import { ModalRuntime } from '../modal-runtime';

/** Closes the modal that holds it, without a result. */
@Component({
  selector: 'kn-close-button',
  imports: [Icon, TranslatePipe],
  template: `
    <button type="button" class="kn-action" [title]="keys.ActionClose | translate" (click)="runtime.close()">
      <kn-icon name="close" />
    </button>
  `,
})
export class CloseButton {
  protected readonly runtime = inject(ModalRuntime);
  protected readonly keys = SharedTermsTK;
}
