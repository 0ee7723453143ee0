import { Component, computed, input } from '@angular/core';
import { ErrorType, KnRequestError, isValueOfNumberEnumType } from '@sdk';
import { ErrorMessage } from './error-message';

const isErrorType = isValueOfNumberEnumType<ErrorType>(ErrorType);

/** Where guards lead who may not go on. An address says only what kind of error it is, never its words. */
@Component({
  selector: 'kh-error-page',
  imports: [ErrorMessage],
  template: `<kh-error-message [error]="error()" />`,
})
export class ErrorPage {
  readonly type = input<string | ErrorType>();

  protected readonly error = computed(() => {
    const type = parseInt(String(this.type()), 10);
    return new KnRequestError('', isErrorType(type) ? type : ErrorType.Unknown);
  });
}
