/*
 * Checks when the message calls retry by itself and when it leaves that to the user. The tests
 * talk to a local platform that can be told to drop requests, and they count the calls of one
 * shared mock.
 */
import { TestBed } from '@angular/core/testing';
import { Config } from '@app/core/config/app-config';
import { PageLife } from '@library/foundation/device/page-life';
import { provideTranslateService } from '@ngx-translate/core';
import { ErrorType, KnRequestError } from '@sdk';
import { causeFault, connection } from '@sdk/testing/local-platform';
import { ErrorMessage } from './error-message';

/**
 * The pause is static and thus shared by the tests, so its first value is kept here and put back
 * after each of them.
 */
const { pause } = PageLife;
const retry = vi.fn();
/**
 * Gives a call that must not come the time to show itself.
 */
const aWhile = () => new Promise((resolve) => setTimeout(resolve, 250));

beforeEach(() => {
  retry.mockReset();
  const providers = [provideTranslateService(), { provide: Config, useValue: { korvane: connection } }];
  TestBed.configureTestingModule({ providers });
  // Vitest runs the returned function after each test. Without it, dropped requests and the short
  // pause would reach into the next one.
  return async () => {
    PageLife.pause = pause;
    await fetch(`${connection.baseUrl}/_local/faults`, { method: 'DELETE' });
  };
});

function show(type: ErrorType): void {
  const fixture = TestBed.createComponent(ErrorMessage);
  fixture.componentRef.setInput('error', new KnRequestError('', type));
  fixture.componentRef.setInput('retry', retry);
}

it('tries again once the platform answers, on a device that believes to be online', async () => {
  PageLife.pause = 40;
  // The fault lasts until it is deleted below; 999 is far more than the tries that fit into the
  // wait.
  await causeFault('/', { method: 'HEAD', drop: 'before', times: 999 });
  show(ErrorType.Connection);
  await aWhile();
  expect(retry).not.toHaveBeenCalled();
  await fetch(`${connection.baseUrl}/_local/faults`, { method: 'DELETE' });
  await expect.poll(() => retry.mock.calls.length).toBe(1);
  // One answer must lead to one call, so the count is looked at again later.
  await aWhile();
  expect(retry).toHaveBeenCalledOnce();
});

it('tries again when its user comes back from the page of a hotel, say, which has answered meanwhile', () => {
  show(ErrorType.Connection);
  // Renders and runs effects at once, because the event is sent and its result expected without
  // any waiting.
  TestBed.tick();
  document.dispatchEvent(new Event('visibilitychange'));
  expect(retry).toHaveBeenCalledOnce();
});

// No fault is set here: the platform can be reached from the start, and even a connection error
// then causes no call.
it.each([
  ['a failure that the platform has nothing to do with', ErrorType.Connection],
  ['a refusal', ErrorType.NotFound],
])('leaves another try after %s to the user', async (_, type) => {
  show(type);
  await aWhile();
  expect(retry).not.toHaveBeenCalled();
});
