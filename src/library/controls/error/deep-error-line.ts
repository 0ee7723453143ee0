import { Component, input } from '@angular/core';
import { isStringTrimmedNotEmpty } from '@sdk';
import { controlIterator } from '@library/foundation/forms/control-iterator';
import { provideValueAccessor } from '../kn-control-value-accessor';
import { LinkedControl } from '../linked-control';
import { ErrorLine } from './error-line';
import { ErrorMessage } from './error-message';

/** Says what is wrong with a group as a whole, or else with the first control in it that shows an error. */
@Component({
  selector: 'kn-error-deep',
  imports: [ErrorMessage],
  template: '<div [knErrorMessage]="displayErrorMessage"></div>',
  styles: '.kn-error:empty { display: none; }',
  providers: [provideValueAccessor(() => DeepErrorLine)],
})
export class DeepErrorLine extends ErrorLine {
  /** In place of the controls' own messages. */
  readonly errorMessage = input<string | null>();

  protected get displayErrorMessage(): string | undefined {
    const control = this.shownControl;
    if (!control) return undefined;
    const [message] = [control, ...controlIterator(control)]
      .map(shownMessage)
      .filter(isStringTrimmedNotEmpty);
    const ownMessage = this.errorMessage();
    return message && isStringTrimmedNotEmpty(ownMessage) ? ownMessage : message;
  }
}

const shownMessage = ({ showError, errors }: LinkedControl): unknown => showError && errors?.['message'];
