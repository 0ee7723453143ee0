import { Injector, Service, inject } from '@angular/core';
import { Router } from '@angular/router';
import {
  DOMExceptionAbortErrorName,
  ErrorType,
  Interceptor,
  KnRequestError,
  ensureKnError,
  ensureKnRequestError,
  isAbortError,
} from '@sdk';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { ShellTK } from '../dictionaries/shell';
import { ErrorService } from '../errors/error-service';
import { Authentication } from './auth-service';
import { SessionEnd } from './session-end';
import { getOpeningUrl, isSigningIn } from './sign-in-urls';

/** Sees the outcome of every request: where the platform gives the user no token any more, the session ends. */
@Service()
export class AppInterceptor implements Interceptor {
  private readonly errors = inject(ErrorService);
  private readonly router = inject(Router);
  private readonly injector = inject(Injector);
  private readonly text = injectText();

  /** Talks to the platform itself, through the client that asks us. */
  private get auth() {
    return this.injector.get(Authentication);
  }

  async intercept<T>(outcome: Promise<T>): Promise<T> {
    try {
      return await outcome;
    } catch (failure) {
      if (isAbortError(failure)) throw failure;
      const { code, type } = ensureKnRequestError(failure);
      // With a good token, the refusal is about this one request.
      if (code === 401 && !this.auth.isAuthenticated) await this.endSession();
      throw this.explainUnreachable(failure) ?? ensureKnError(failure, this.describe(type));
    }
  }

  /** The browser and the gateways on the way have words of their own, which tell the user nothing. */
  private explainUnreachable(failure: unknown): KnRequestError | undefined {
    if (!this.errors.isOutOfReach(failure)) return undefined;
    const { code, data } = ensureKnRequestError(failure);
    return new KnRequestError(this.errors.connectionErrorMessage, ErrorType.Connection, data, code);
  }

  /**
   * Fails with an abort error, so that the screen that the user is leaving shows nothing. Whoever stays there to finish
   * finds out why nothing comes any more: `LatestTask` hands the cause on.
   */
  private async endSession(): Promise<void> {
    if (isSigningIn(this.router.parseUrl(getOpeningUrl(this.router)))) return;
    const isOut = await this.injector.get(SessionEnd).logoutUnknown();
    const message = this.text(ShellTK.SessionEnded);
    const cause = isOut ? undefined : new KnRequestError(message, ErrorType.Unauthorized, undefined, 401);
    const abort = new DOMException(message, DOMExceptionAbortErrorName);
    // A numeric type makes it pass for an error of the family, so that nobody wraps it.
    throw Object.assign(abort, { type: DOMException.ABORT_ERR, cause });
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
