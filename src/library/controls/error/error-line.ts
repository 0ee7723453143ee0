import { Component, inject, Injector, input } from '@angular/core';
import { ControlContainer, ControlValueAccessor } from '@angular/forms';
import { noop } from 'rxjs';
import { KnControl } from '../kn-control';
import { provideValueAccessor } from '../kn-control-value-accessor';
import { ErrorMessage } from './error-message';

/** The line under an input that says what is wrong with its value. */
@Component({
  selector: 'kn-error',
  imports: [ErrorMessage],
  template: `
    @if (shownControl; as control) {
      @if (control.showError) {
        <div [knErrorMessage]="control.errors?.['message']"></div>
      }
    }
  `,
  providers: [provideValueAccessor(() => ErrorLine)],
})
export class ErrorLine implements ControlValueAccessor {
  private readonly injector = inject(Injector);

  readonly control = input<KnControl>();
  readonly formControlName = input<string>();

  protected get shownControl(): KnControl | undefined {
    const name = this.formControlName();
    return name ? (this.injector.get(ControlContainer).control?.get(name) as KnControl) : this.control();
  }

  /** Lets a form directive stand on this element; it shows the control and never writes. */
  readonly writeValue = noop;
  readonly registerOnChange = noop;
  readonly registerOnTouched = noop;
}
