/*
 * Lets connection failures and refusals reach askAgain and counts how often it asks. Faults in the
 * local platform keep it out of reach until a case ends them, and a shortened pause keeps the
 * waiting brief.
 */
import { signal } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Client, ErrorType, KnRequestError } from '@sdk';
import { causeFault, connection, endFaults, webPage } from '@sdk/testing/local-platform';
import { askAgain } from './ask-again';
import { PageLife } from './page-life';

const { pause } = PageLife;
const ask = vi.fn();
/**
 * Long enough for several pauses of 40 milliseconds.
 */
const aWhile = () => new Promise((resolve) => setTimeout(resolve, 250));

beforeEach(() => {
  ask.mockReset();
  PageLife.pause = 40;
  TestBed.configureTestingModule({ providers: [{ provide: Client, useValue: new Client(connection) }] });
  // The returned function runs after each case and restores the pause, which is shared state.
  return async () => {
    PageLife.pause = pause;
    await endFaults();
  };
});

function fail(type: ErrorType): void {
  const failure = signal(new KnRequestError('', type));
  TestBed.runInInjectionContext(() => askAgain(failure, ask));
  // The effect in askAgain first looks at the failure when it is flushed here.
  TestBed.tick();
}

it.each([
  ['on a device that believes to be online', { drop: 'before' }],
  ['after the outage of a gateway', webPage(502)],
])('asks once the platform answers, %s', async (_, fault) => {
  await causeFault('/v0', { ...fault, method: 'HEAD', times: 999 });
  fail(ErrorType.Connection);
  // Two failures wait independently, hence the two calls expected below.
  fail(ErrorType.Connection);
  await aWhile();
  expect(ask).not.toHaveBeenCalled();
  await endFaults();
  await expect.poll(() => ask.mock.calls.length).toBe(2);
  // A further wait would show a third call, had the waiting gone on after the answer.
  await aWhile();
  expect(ask).toHaveBeenCalledTimes(2);
});

it('asks when its user comes back from the page of a hotel, say, which has answered meanwhile', () => {
  fail(ErrorType.Connection);
  // No pause passes here: the return to the page alone must lead to the call, at once.
  document.dispatchEvent(new Event('visibilitychange'));
  expect(ask).toHaveBeenCalledOnce();
});

it.each([
  ['a failure that the platform has nothing to do with', ErrorType.Connection],
  ['a refusal', ErrorType.NotFound],
])('leaves another try after %s to the user', async (_, type) => {
  fail(type);
  await aWhile();
  expect(ask).not.toHaveBeenCalled();
});
