import { ShellTK } from '@app/core/dictionaries/shell';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { ErrorType } from '@sdk';

/** What to say of content that does not open, where the failure has no words of its own. */
export const errorTexts: Partial<Record<ErrorType, string>> = {
  [ErrorType.Server]: SharedTermsTK.ErrorServer,
  [ErrorType.Connection]: ShellTK.ErrorCheckConnectivity,
  [ErrorType.NotFound]: ShellTK.ErrorContentNotFound,
  [ErrorType.Forbidden]: ShellTK.ErrorRequestForbidden,
  [ErrorType.Unauthorized]: ShellTK.ErrorRequestUnauthorized,
};
