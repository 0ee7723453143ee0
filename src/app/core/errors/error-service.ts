import { Service } from '@angular/core';
import { isDeviceFull } from '@library/foundation/device/device-full';
import { CommonTK } from '@library/foundation/dictionaries/common';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import {
  ErrorType,
  KnRequestError,
  ensureKnRequestError,
  isDictionary,
  isStringNotEmpty,
  judgeFailure,
} from '@sdk';
import { ShellTK } from '../dictionaries/shell';
import { VeldraTK } from '../dictionaries/veldra';
import { LoadError, SaveError } from './content-errors';

const tooManyRequests = 429;

/** Turns failures into errors whose message can be shown to the user. */
@Service()
export class ErrorService {
  private readonly text = injectText();

  // Read when they are needed: this service exists before the dictionaries have loaded.
  get unknownErrorMessage() {
    return this.text(SharedTermsTK.ErrorUnknown);
  }
  get unhandledErrorMessage() {
    return this.text(ShellTK.ErrorUnhandled);
  }
  get unauthorizedRequestErrorMessage() {
    return this.text(ShellTK.ErrorRequestUnauthorized);
  }
  get forbiddenRequestErrorMessage() {
    return this.text(ShellTK.ErrorRequestForbidden);
  }
  get notFoundRequestErrorMessage() {
    return this.text(ShellTK.ErrorRequestNotFound);
  }
  get connectionErrorMessage() {
    return this.text(ShellTK.ErrorCheckConnectivity);
  }
  get noAllowedProjectsErrorMessage() {
    return this.text(ShellTK.ErrorNoAllowedProjects);
  }
  get invalidClientErrorMessage() {
    return this.text(ShellTK.ErrorInvalidClient);
  }
  get invalidUsernameOrPasswordErrorMessage() {
    return this.text(CommonTK.LoginErrorInvalidUsernameOrPassword);
  }
  get passwordChangeInvalidLinkErrorMessage() {
    return this.text(VeldraTK.PasswordChangeErrorInvalidLink);
  }
  get passwordChangeGenericErrorMessage() {
    return this.text(VeldraTK.PasswordChangeErrorChangePassword);
  }
  get passwordChangeInvalidPasswordErrorMessage() {
    return this.text(VeldraTK.PasswordChangeErrorInvalidPassword);
  }
  get passwordChangeCannotBeSameErrorMessage() {
    return this.text(VeldraTK.PasswordChangeErrorCannotBeSame);
  }
  get offlineFormSaveErrorMessage() {
    return this.text(VeldraTK.OfflineFormErrorSave);
  }
  get offlineFormLoadErrorMessage() {
    return this.text(VeldraTK.OfflineFormErrorLoad);
  }

  /**
   * What to tell the user about a failure, and what to do. Only a refusal explains itself; `fallback` serves where
   * nothing is known.
   */
  explain(failure: unknown, fallback = this.unhandledErrorMessage): string {
    const { data, message, type } = ensureKnRequestError(failure);
    if (isDictionary(data) && 'error' in data) {
      // The other refusals of a sign-in are meant for whoever has built the application.
      if (data['error'] !== 'invalid_grant') return fallback;
      const description = data['error_description'];
      return isStringNotEmpty(description) ? description : this.invalidUsernameOrPasswordErrorMessage;
    }
    const decided = type === ErrorType.Unknown ? fallback : message || fallback;
    return this.explainDelay(failure) ?? decided;
  }

  /** Why the platform has decided nothing yet, so that a later try may succeed; nothing where it has. */
  explainDelay(failure: unknown): string | undefined {
    if (this.isOutOfReach(failure)) return this.connectionErrorMessage;
    const { code, type } = ensureKnRequestError(failure);
    const isBusy = type === ErrorType.Server || code === tooManyRequests;
    return isBusy ? this.text(ShellTK.ErrorBusy) : undefined;
  }

  /** Whether the platform has not answered, also where something else did in its place. */
  isOutOfReach(failure: unknown): boolean {
    const { code, type } = ensureKnRequestError(failure);
    const isFromNetwork = failure instanceof TypeError || type === ErrorType.Connection || code !== undefined;
    return isFromNetwork && judgeFailure(failure) === 'out of reach';
  }

  /** An error object keeps its own message; `message` serves when there is none. */
  createError(message: string, error?: unknown): KnRequestError {
    return ensureKnRequestError(error, message);
  }

  mergeError(error: unknown, message: string): KnRequestError {
    return ensureKnRequestError(error, message);
  }

  createForbiddenError(): KnRequestError {
    return new KnRequestError(this.forbiddenRequestErrorMessage, ErrorType.Forbidden);
  }

  createNotFoundError(name: string, error?: unknown): KnRequestError {
    const cause = ensureKnRequestError(error, this.text(ShellTK.ErrorNotFound, { argument: name }));
    if (cause.type !== ErrorType.Unknown) return cause;
    return new KnRequestError(cause.message, ErrorType.NotFound, cause.data, cause.code);
  }

  createLoadError(name: string, error?: unknown): KnRequestError {
    const message = this.text(ShellTK.ErrorLoad, { argument: name });
    const cause = ensureKnRequestError(error, message);
    // The platform speaks of its own paths and numbers.
    if (cause.type === ErrorType.Forbidden && cause.code) return this.createForbiddenError();
    if (cause.type === ErrorType.NotFound && cause.code) {
      return new KnRequestError(this.text(ShellTK.ErrorContentNotFound), cause.type, cause.data, cause.code);
    }
    return cause.type === ErrorType.Unknown ? new LoadError(message) : cause;
  }

  createSaveError(name: string, error?: unknown): KnRequestError {
    if (isDeviceFull(error)) return new SaveError(this.text(CommonTK.DeviceFullMessage));
    const message = this.text(ShellTK.ErrorSave, { argument: name });
    const cause = ensureKnRequestError(error, message);
    return cause.type === ErrorType.Unknown ? new SaveError(message) : cause;
  }
}
