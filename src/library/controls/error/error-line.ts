import { Component, inject, Injector, input } from '@angular/core';
import { ControlContainer, ControlValueAccessor } from '@angular/forms';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { TranslatePipe } from '@ngx-translate/core';
import { noop } from 'rxjs';
import { provideValueAccessor } from '../kn-control-value-accessor';
import { LinkedControl } from '../linked-control';
import { ErrorMessage } from './error-message';
import { SaidByField } from './said-by-field';

/** The line under an input that says what is wrong with its value. */
@Component({
  selector: 'kn-error',
  imports: [ErrorMessage, SaidByField, TranslatePipe],
  template: `
    @if (shownControl; as control) {
      @if (control.showError) {
        <div knSaidByField [knErrorMessage]="control.errors?.['message']"></div>
      } @else if (required()) {
        <div knSaidByField hidden>{{ keys.ValidatorValueRequired | translate }}</div>
      }
    }
  `,
  providers: [provideValueAccessor(() => ErrorLine)],
})
export class ErrorLine implements ControlValueAccessor {
  private readonly injector = inject(Injector);

  readonly control = input<LinkedControl>();
  readonly formControlName = input<string>();
  /** Says so to readers of the screen, for a field of a kind that they can't call required. */
  readonly required = input<boolean>();

  protected readonly keys = SharedTermsTK;

  protected get shownControl(): LinkedControl | undefined {
    const name = this.formControlName();
    return name
      ? (this.injector.get(ControlContainer, null)?.control?.get(name) as LinkedControl)
      : this.control();
  }

  /** Lets a form directive stand on this element; it shows the control and never writes. */
  readonly writeValue = noop;
  readonly registerOnChange = noop;
  readonly registerOnTouched = noop;
}
