import {
  BrowserClient,
  Scope,
  dedupeIntegration,
  defaultStackParser,
  linkedErrorsIntegration,
  makeFetchTransport,
} from '@sentry/angular';
import type { ReportContext } from './error-reporter';

/**
 * Heavy: load it with the first report. It listens to nothing itself, so that only what we hand over is sent, and not the
 * address of the page, which may hold what somebody searched for.
 */
export class ReportingClient {
  private readonly client: BrowserClient;

  constructor(dsn: string, environment: string, release: string) {
    this.client = new BrowserClient({
      dsn,
      environment,
      release,
      transport: makeFetchTransport,
      stackParser: defaultStackParser,
      // The user's id goes along; where the user sits is nobody's business.
      dataCollection: { userInfo: false },
      integrations: [dedupeIntegration(), linkedErrorsIntegration()],
    });
    this.client.init();
  }

  send(error: unknown, { tags, user }: ReportContext): void {
    const scope = new Scope();
    scope.setClient(this.client);
    scope.setTags(tags);
    scope.setUser(user ?? null);
    scope.captureException(error);
  }
}
