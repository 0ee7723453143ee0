import { ErrorHandler, Injector, Service, inject } from '@angular/core';
import { DOMExceptionAbortErrorName, isDictionary, isString } from '@sdk';
import { Config } from '../config/app-config';
import { Authentication } from '../session/auth-service';
import { ErrorReporter, ReportContext } from './error-reporter';

/** Gets every error that nobody handled: writes it to the console, and reports it where the tenant agrees. */
@Service()
export class AppErrorHandler implements ErrorHandler {
  private readonly reporter = inject(ErrorReporter);
  /** Most of the application can fail before it could be injected here. */
  private readonly injector = inject(Injector);

  handleError(error: unknown): void {
    const cause = this.extractError(error) ?? 'Handled unknown error';
    console.error(cause);
    if (isAborted(cause)) return;
    const config = this.injector.get(Config);
    if (config.korvane.tenantSettings?.isCrashReportingEnabled !== true) return;
    void this.reporter.report(cause, this.describeContext(config));
  }

  /** What of it is worth a line; nothing when a plain value was thrown. */
  extractError(error: unknown): Error | string | undefined {
    const cause = isDictionary(error) ? (error['ngOriginalError'] ?? error) : error;
    return cause instanceof Error || isString(cause) ? cause : undefined;
  }

  private describeContext({ env, productVersion, korvane }: Config): ReportContext {
    const user = this.injector.get(Authentication).userInfo;
    const username = env === 'dev' ? user?.username : undefined;
    return {
      tags: {
        'app-id': korvane.appId,
        'project-version': productVersion,
        tenantUrl: korvane.tenant ? korvane.baseUrl : undefined,
        projectId: korvane.projectId || undefined,
        username,
      },
      user: user?.id ? { id: user.id, username } : undefined,
    };
  }
}

/** Work that somebody has cancelled carries that in its name, or, wrapped, in its message. */
function isAborted(error: Error | string): boolean {
  const { name, message } = error instanceof Error ? error : { name: '', message: error };
  return name === DOMExceptionAbortErrorName || message.includes(DOMExceptionAbortErrorName);
}
