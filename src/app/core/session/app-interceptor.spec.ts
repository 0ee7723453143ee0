/*
 * Checks what becomes of a failed request on its way through the interceptor. A 401 ends the
 * session unless the client has a token or the screen deals with refusals itself; other failures
 * keep their text or get one that fits their type. The address decides too, so the tests navigate
 * before they send a refusal through.
 */
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { Client, ErrorType, Interceptor, KnRequestError, isAbortError } from '@sdk';
import { ShellTK } from '../dictionaries/shell';
import { forgetVisits, startCore } from '../testing/start-core';
import { SessionEnd } from './session-end';

/**
 * Makes a new promise for each use: one rejected in advance, with nobody handling it yet, would be
 * reported as an unhandled rejection.
 */
const refusal = () => Promise.reject(new KnRequestError('No', ErrorType.Unauthorized, undefined, 401));

/**
 * The flag is what the replaced logout answers: true when the user leaves, false when he stays.
 * The failure is caught and returned as a value, so that tests can look into it.
 */
async function interceptAt(address: string, leaves = true) {
  const logout = vi.spyOn(TestBed.inject(SessionEnd), 'logout').mockResolvedValue(leaves);
  await TestBed.inject(Router).navigateByUrl(address);
  const failure: unknown = await TestBed.inject(Interceptor)
    .intercept(refusal())
    .catch((error) => error);
  return { failure, logout };
}

describe('AppInterceptor', () => {
  beforeEach(() => {
    forgetVisits();
    // The route takes any address, so the tests can open real ones without their screens.
    startCore({ routes: [{ path: '**', children: [] }] });
  });

  it('ends the session where the user has no token any more', async () => {
    const { failure, logout } = await interceptAt('/n/5/f1');
    expect(isAbortError(failure)).toBe(true);
    const denial = { grantedRedirectURL: '/n/5/f1', message: ShellTK.SessionEnded };
    expect(logout).toHaveBeenCalledExactlyOnceWith(denial);
    // Whoever leaves needs no explanation, so the abort carries no cause.
    expect((failure as Error).cause).toBeUndefined();
  });

  it('tells whoever stays to finish why nothing comes any more', async () => {
    const { failure } = await interceptAt('/n/5/f1', false);
    const message = ShellTK.SessionEnded;
    // It is still an abort, but the cause holds the message and the code 401 for whoever wants to
    // show them.
    expect(failure).toMatchObject({ name: 'AbortError', message, cause: { message, code: 401 } });
  });

  it('leaves a session with a good token alone: the refusal is about the one request', async () => {
    // The token is the only difference from the first case, which ends the session at the same
    // address.
    TestBed.inject(Client).token = 'good';
    const { failure, logout } = await interceptAt('/n/5/f1');
    expect(failure).toMatchObject({ message: 'No' });
    expect(logout).not.toHaveBeenCalled();
  });

  // Nobody needs to be signed in on these screens, so a refusal there must come through unchanged
  // and without a logout.
  it.each([
    '/login/form',
    '/password-change?tenant=default&token=1',
    '/complete-registration?tenant=default&token=1',
  ])('leaves a refusal to the screen at %s', async (address) => {
    const { failure, logout } = await interceptAt(address);
    expect(failure).toMatchObject({ message: 'No' });
    expect(logout).not.toHaveBeenCalled();
  });

  it('looks at the address that is being opened while the first guards run', async () => {
    const asked: unknown[] = [];
    // Starts the core again with a guard that sends the refusal itself. While guards run, the
    // router's own url is still the previous one, so only the navigation under way tells that
    // password-change is being opened.
    startCore({
      routes: [
        {
          path: 'password-change',
          children: [],
          canActivate: [
            () =>
              TestBed.inject(Interceptor)
                .intercept(refusal())
                .catch((error) => !!asked.push(error)),
          ],
        },
      ],
    });
    await TestBed.inject(Router).navigateByUrl('/password-change?token=1');
    expect(asked).toEqual([expect.objectContaining({ message: 'No' })]);
  });

  it('keeps what the platform says, and describes a failure that says nothing', async () => {
    const interceptor = TestBed.inject(Interceptor);
    const told = new KnRequestError('Ask Ada', ErrorType.Forbidden, undefined, 403);
    // The very same error object has to come out, not a copy with the same text.
    await expect(interceptor.intercept(Promise.reject(told))).rejects.toBe(told);
    const lost = new KnRequestError('The platform does not answer', ErrorType.Connection);
    await expect(interceptor.intercept(Promise.reject(lost))).rejects.toMatchObject({
      message: ShellTK.ErrorCheckConnectivity,
    });
    // A fetch that reaches no server rejects with a TypeError, which has no type of the platform;
    // the interceptor has to supply Connection.
    const away = interceptor.intercept(Promise.reject(new TypeError('Failed to fetch')));
    await expect(away).rejects.toMatchObject({
      message: ShellTK.ErrorCheckConnectivity,
      type: ErrorType.Connection,
    });
    // A plain object with a type and no message is enough to get the text for that type.
    const untold = interceptor.intercept(Promise.reject({ type: ErrorType.Forbidden }));
    await expect(untold).rejects.toMatchObject({ message: ShellTK.ErrorRequestForbidden });
  });
});
