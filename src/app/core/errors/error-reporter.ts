import { Service, inject } from '@angular/core';
import { Environment } from '../environment';
import type { ReportingClient } from './reporting-client';

export interface ReportContext {
  tags: Record<string, string | undefined>;
  user?: { id: string; username?: string };
}

/** Sends errors to the error-reporting service, when the build names one. Callers ask for the tenant's consent. */
@Service()
export class ErrorReporter {
  private readonly environment = inject(Environment);
  private client?: Promise<ReportingClient>;

  async report(error: unknown, context: ReportContext): Promise<void> {
    const { sentryDSN, env, version } = this.environment;
    if (!sentryDSN) return;
    try {
      this.client ??= import('./reporting-client').then(
        (file) => new file.ReportingClient(sentryDSN, env, version),
      );
      (await this.client).send(error, context);
    } catch (failure) {
      // Without a network the client can't load; the next error tries again.
      this.client = undefined;
      console.warn('ErrorReporter.report - no report was sent', failure);
    }
  }
}
