import { Injector, Service, inject } from '@angular/core';
import { Router } from '@angular/router';
import { DOMExceptionAbortErrorName, ErrorType, Interceptor, ensureKnError, isAbortError } from '@sdk';
import { ErrorService } from '../errors/error-service';
import { Authentication } from './auth-service';
import { getOpeningUrl, isSigningIn } from './sign-in-urls';

/** Sees the outcome of every request: where the platform no longer knows the user, the session ends. */
@Service()
export class AppInterceptor implements Interceptor {
  private readonly errors = inject(ErrorService);
  private readonly router = inject(Router);
  /** The authentication talks to the platform itself, through the client that asks us. */
  private readonly injector = inject(Injector);

  async intercept<T>(outcome: Promise<T>): Promise<T> {
    try {
      return await outcome;
    } catch (failure) {
      if (isAbortError(failure)) throw failure;
      const { type } = ensureKnError(failure);
      if (type === ErrorType.Unauthorized) await this.endSession();
      throw ensureKnError(failure, this.describe(type));
    }
  }

  /** Fails with an abort error, so that the screen that the user is leaving shows nothing. */
  private async endSession(): Promise<void> {
    const url = getOpeningUrl(this.router);
    if (isSigningIn(this.router.parseUrl(url))) return;
    await this.injector.get(Authentication).logout({ grantedRedirectURL: url });
    const abort = new DOMException(
      'Unauthorized error handled and operation Aborted',
      DOMExceptionAbortErrorName,
    );
    // A numeric type makes it pass for an error of the family, so that nobody wraps it.
    throw Object.assign(abort, { type: DOMException.ABORT_ERR });
  }

  private describe(type: ErrorType): string | undefined {
    switch (type) {
      case ErrorType.Forbidden:
        return this.errors.forbiddenRequestErrorMessage;
      case ErrorType.NotFound:
        return this.errors.notFoundRequestErrorMessage;
      case ErrorType.Unknown:
        return this.errors.unknownErrorMessage;
      default:
        return undefined;
    }
  }
}
