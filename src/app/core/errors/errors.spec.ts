/*
 * Covers the way of a failure from its wording to its report. The first part checks which errors
 * keep their own message and which get a general one. The second sends errors through Angular's
 * `ErrorHandler` and looks at what reaches the console and the reporter, with the reporter mocked.
 * The last test uses the real reporter and asks the local platform what arrived.
 */
import { ErrorHandler } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { ErrorType, KnRequestError } from '@sdk';
import { connection } from '@sdk/testing/local-platform';
import { Config } from '../config/app-config';
import { ShellTK } from '../dictionaries/shell';
import { forgetVisits, startCore } from '../testing/start-core';
import { AppErrorHandler } from './app-error-handler';
import { ErrorReporter } from './error-reporter';
import { ErrorService } from './error-service';

describe('ErrorService', () => {
  beforeEach(() => startCore());

  const errors = () => TestBed.inject(ErrorService);

  it('names what could not be loaded, unless the failure says more', () => {
    const refused = new KnRequestError('Ask Ada', ErrorType.Validation, undefined, 400);
    // A validation error is neither unknown nor one of the types that get another text, so the
    // same object comes back.
    expect(errors().createLoadError('form', refused)).toBe(refused);
    // The code matters as much as the type: without 403 this error would pass through with its
    // path as the message.
    const forbidden = new KnRequestError('projects/7/forms/dive', ErrorType.Forbidden, undefined, 403);
    expect(errors().createLoadError('form', forbidden).message).toBe(ShellTK.ErrorRequestForbidden);
    // A plain `Error` counts as unknown, so its technical text gives way to the general one.
    expect(errors().createLoadError('form', new Error('x is undefined'))).toMatchObject({
      name: 'LoadError',
      message: ShellTK.ErrorLoad,
      type: ErrorType.Unknown,
    });
    expect(errors().createSaveError('form').name).toBe('SaveError');
    // Unlike a load error, this one keeps the message of the cause and only turns the unknown type
    // into `NotFound`.
    expect(errors().createNotFoundError('form', new Error('Nothing there'))).toMatchObject({
      message: 'Nothing there',
      type: ErrorType.NotFound,
    });
  });
});

describe('AppErrorHandler', () => {
  beforeEach(() => {
    forgetVisits();
    // `useExisting` makes Angular's token lead to the same instance as `AppErrorHandler`, so the
    // tests enter where the framework does.
    startCore({ env: 'dev', providers: [{ provide: ErrorHandler, useExisting: AppErrorHandler }] });
  });

  function handle(error: unknown, isCrashReportingEnabled?: boolean) {
    const log = vi.spyOn(console, 'error').mockReturnValue();
    const report = vi.spyOn(TestBed.inject(ErrorReporter), 'report').mockResolvedValue();
    // Left out, the consent is `undefined`, which the handler treats like a refusal because it
    // compares with `true`.
    TestBed.inject(Config).korvane.tenantSettings = { name: 'Acme', isCrashReportingEnabled };
    TestBed.inject(ErrorHandler).handleError(error);
    // Takes the last report, because describing the context reads `projectId`, and with consent a
    // missing project can be reported by that reading, before the error itself.
    return { logged: log.mock.calls[0][0] as unknown, reported: report.mock.calls.at(-1) };
  }

  const failure = new Error('x is undefined');

  // An object that is no error has nothing worth a line, hence the fixed text. For the wrapped
  // error the inner one has to come out, compared by identity.
  it.each([
    ['an error', failure, failure],
    ['a text', 'oh', 'oh'],
    ['a plain value', { a: 1 }, 'Handled unknown error'],
    [
      'what the framework has wrapped',
      Object.assign(new Error('Uncaught'), { ngOriginalError: failure }),
      failure,
    ],
  ])('logs and reports %s', (_, error, expected) => {
    const { logged, reported } = handle(error, true);
    expect(logged).toBe(expected);
    expect(reported?.[0]).toBe(expected);
    expect(reported?.[1].tags).toMatchObject({ 'app-id': 'com.korvane.veldra.development' });
  });

  // The first row fails on consent alone. The other two have consent and stop at the check for
  // cancelled work, which finds `AbortError` once in the name and once in the message. All three
  // are still logged, since the console comes first.
  it.each([
    ['without consent', failure, undefined],
    ['an upload that was cancelled', new DOMException('Upload aborted', 'AbortError'), true],
    ['a rejection that wraps one', new Error('Uncaught (in promise): AbortError: gone'), true],
  ])('keeps to itself %s', (_, error, consent) => {
    const { logged, reported } = handle(error, consent);
    expect(logged).toBe(error);
    expect(reported).toBeUndefined();
  });

  // Reading `projectId` is what sets off the report. The first reading has no consent and reports
  // nothing, yet doesn't use up the single report: of the two readings after consent, one still
  // sends it.
  it('reports a missing project once, and only with consent', () => {
    const report = vi.spyOn(TestBed.inject(ErrorReporter), 'report').mockResolvedValue();
    const { korvane } = TestBed.inject(Config);
    expect(korvane.projectId).toBe('');
    expect(report).not.toHaveBeenCalled();
    korvane.tenantSettings = { name: 'Acme', isCrashReportingEnabled: true };
    expect([korvane.projectId, korvane.projectId]).toEqual(['', '']);
    expect(report).toHaveBeenCalledExactlyOnceWith('No Project ID - KORVANE-7675', expect.anything());
  });
});

it('sends a report to the address that the build names, and not what the address of the page holds', async () => {
  const { href } = location;
  // Registered before the address changes, so that it is put back even when an expectation fails.
  onTestFinished(() => history.replaceState(null, '', href));
  // Puts a name into the page's address that must not turn up in the report.
  history.replaceState(null, '', '#/n/2;q=Miller');
  const { host } = new URL(connection.baseUrl);
  // The 3 at the end of this address comes back in the path `/api/3/envelope/`, by which the
  // report is found below.
  startCore({ env: 'dev', sentryDSN: `http://0123456789abcdef0123456789abcdef@${host}/3` });
  const context = { tags: { 'app-id': 'veldra' }, user: { id: '7' } };
  await TestBed.inject(ErrorReporter).report(new Error('x is undefined'), context);
  // The client sends past everybody who watches the requests of the page, so that the platform has to tell.
  await vi.waitFor(async () => {
    // `report` resolves once the client has been handed the error, not when it has arrived, so the
    // list is fetched again until the first expectation holds.
    const answer = await fetch(`${connection.baseUrl}/_local/requests`);
    const requests = (await answer.json()) as { path: string; body: string }[];
    const report = requests.find(({ path }) => path === '/api/3/envelope/');
    expect(report?.body).toContain('x is undefined');
    expect(report?.body).not.toContain('Miller');
    expect(report?.body).toContain('"infer_ip":"never"');
    expect(report?.body).toContain('"user":{"id":"7"');
  }, 10_000);
});
