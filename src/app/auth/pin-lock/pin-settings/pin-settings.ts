/*
 * Lets the user choose after how long the lock returns, and set another PIN. The selection appears
 * only while `pinTimeout` has a value, which at the start means that the user has a PIN; the
 * button is there in both cases. A chosen time leaves through the model, as nothing here stores
 * it.
 */
import { Component, inject, model } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { VeldraTK } from '@app/core/dictionaries/veldra';
import { Select } from '@library/inputs/select/select';
import { PinService } from '../pin-service';

/** When the lock returns, and the way to another PIN, or to the first one. */
@Component({
  selector: 'kv-pin-input',
  imports: [Select, TranslatePipe],
  template: `
    @if (pinTimeout() !== undefined) {
      <kn-select
        nameProperty="name"
        valueProperty="id"
        [label]="keys.PINLockTimeoutLabel | translate"
        [options]="pins.timeoutOptions"
        [value]="pinTimeout()"
        (valueChange)="pinTimeout.set($any($event))"
      />
    }
    <button type="button" class="kn-button secondary" (click)="reset()">
      {{ keys.PINResetTitle | translate }}
    </button>
  `,
  styles: `
    kn-select + button {
      margin-top: 1rem;
    }
  `,
})
export class PinSettings {
  protected readonly pins = inject(PinService);
  protected readonly keys = VeldraTK;
  /**
   * Reads `pins` at once, so that field has to stay above this one.
   */
  readonly pinTimeout = model(this.pins.getPinDetails()?.timeout);

  /** A new PIN begins with the usual time. */
  protected async reset(): Promise<void> {
    // After a refused or abandoned reset the selection stays as it was.
    if (await this.pins.showPinReset()) this.pinTimeout.set(this.pins.getPinDetails()?.timeout);
  }
}
