/*
 * Reduces the value of the control to yes or no, so the code itself does not reach the template.
 * The button appears only while there is a value and the control is enabled; it runs reset, which
 * asks first and then empties the control.
 */
import { Component, inject } from '@angular/core';
import { KnControlValueAccessor, provideValueAccessor } from '@library/controls/kn-control-value-accessor';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { ModalService } from '@library/kit/modal/modal.service';
import { TranslatePipe } from '@ngx-translate/core';

/** Tells whether a user has an authenticator, and takes it away. Its code is never shown. */
@Component({
  selector: 'kn-virtual-mfa-code-input',
  imports: [TranslatePipe],
  template: `
    <span>{{ keys.MfaVirtualMfaLabel | translate }}</span>
    <span class="kn-lozenge {{ value ? 'success' : 'warning' }}">
      {{ (value ? keys.YesLabel : keys.NoLabel) | translate }}
    </span>
    @if (value && !disabled) {
      <button type="button" class="kn-button small secondary" (click)="reset()">
        {{ keys.ResetLabel | translate }}
      </button>
    }
  `,
  styles: `
    :host {
      display: flex;
      flex-wrap: wrap;
      align-items: center;
      gap: 0.75rem;
      min-height: 2.5rem;
    }
  `,
  providers: [provideValueAccessor(() => VirtualMfaCodeInput)],
})
export class VirtualMfaCodeInput extends KnControlValueAccessor<string> {
  protected readonly keys = { ...CommonTK, ...SharedTermsTK };
  private readonly modals = inject(ModalService);

  protected async reset(): Promise<void> {
    // The control may have been disabled while the dialog was open, so this is checked after the
    // answer and not before.
    if (!(await this.modals.openConfirm()) || this.disabled) return;
    // Setting a value in code does not make an Angular control dirty. Marking it first lets
    // listeners of the value find it dirty already.
    this.control.markAsDirty();
    this.control.setValue(null);
  }
}
