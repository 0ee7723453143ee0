/*
 * Drives the manager with a real router over one catch-all route and with the browser's own
 * session storage, so the tests read the outcome from the router's address and the manager's two
 * subjects. Each test begins with empty storage and a new injector. Calling `startCore` once more
 * within a test replaces the injector and keeps the storage, which is how a reload is played.
 */
import { Location } from '@angular/common';
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { KnRequestError, TokenStorage } from '@sdk';
import { Config } from '../config/app-config';
import { StoredContext } from '../context/stored-context';
import { identityHoldSegment, mfaSegment } from '../route-segments';
import { forgetVisits, startCore } from '../testing/start-core';
import { Authentication } from './auth-service';
import { UserAccessManager } from './user-access-manager';

const routes = [{ path: '**', children: [] }];
/**
 * Looked up at each call, because an instance kept from before a second `startCore` would belong
 * to the discarded injector.
 */
const access = () => TestBed.inject(UserAccessManager);
const router = () => TestBed.inject(Router);

describe('UserAccessManager', () => {
  beforeEach(() => {
    forgetVisits();
    startCore({ routes });
  });

  it('still leads there when one way to sign in has failed', async () => {
    await access().deny({ grantedRedirectURL: '/n/5' });
    await access().fail('Refused');
    expect(access().errorEvent.value).toMatchObject({ message: 'Refused' });
    access().grant();
    // `grant` starts the navigation without returning its promise, so the address has to be
    // polled.
    await expect.poll(() => router().url).toBe('/n/5');
  });

  it('leads back to where the user wanted to go, also after a reload', async () => {
    await access().deny({ grantedRedirectURL: '/n/5;a=1', error: 'Sorry', message: 'Sign in' });
    expect(router().url).toBe('/login');
    expect(access().errorEvent.value).toMatchObject({ name: 'KnRequestError', message: 'Sorry' });
    expect(access().deniedEvent.value.message).toBe('Sign in');
    startCore({ routes });
    access().grant();
    await expect.poll(() => router().url).toBe('/n/5;a=1');
    expect(access().grantedRedirectURL).toBeNull();
    expect(access().deniedEvent.value).toEqual({});
  });

  // An address of the sign-in area or the bare start page leaves the earlier one in place, while a
  // segment that merely begins with "login" replaces it. With no address at all, the setter
  // removes what was remembered, hence null.
  it.each([
    ['/', '/n/5'],
    ['/login/form;username=a', '/n/5'],
    ['/password-change?token=1', '/n/5'],
    ['/n/7/login-sheet', '/n/7/login-sheet'],
    [undefined, null],
  ])('asked to remember %s after /n/5, it remembers %s', async (url, expected) => {
    await access().deny({ grantedRedirectURL: '/n/5' });
    await access().deny({ grantedRedirectURL: url });
    expect(access().grantedRedirectURL).toBe(expected);
  });

  // The first four rows remember the owner as default, 2 and harbour: one row matches, and the
  // others differ in project, user or tenant and so end at the start page. The last address names
  // its company, so it is stored without an owner and serves anyone.
  it.each([
    ['/n/5;search=Miller', 'default', '2', 'harbour', '/n/5;search=Miller'],
    ['/n/5;search=Miller', 'default', '2', 'depot', '/'],
    ['/n/5;search=Miller', 'default', '3', 'harbour', '/'],
    ['/n/5;search=Miller', 'acme', '2', 'harbour', '/'],
    ['/e/acme/harbour/n/5', 'acme', '3', 'depot', '/e/acme/harbour/n/5'],
  ])('whoever was signed out at %s and signs in to %s as %s for %s finds %s', async (...visit) => {
    const [url, tenant, id, projectId, expected] = visit;
    startCore({ routes, korvane: { tenant: '' } });
    const [{ korvane }, auth] = [TestBed.inject(Config), TestBed.inject(Authentication)];
    const context = TestBed.inject(StoredContext);
    korvane.tenant = 'default';
    auth.userInfo = { id: '2', username: 'ada' };
    context.project = { id: 'harbour', name: 'Harbour' };
    await auth.logout({ grantedRedirectURL: url });
    // Tenant, user and project must all be in place before `grant`, which compares them with the
    // stored owner at the moment it reads the address.
    korvane.tenant = tenant;
    auth.userInfo = { id, username: 'ada' };
    context.project = { id: projectId, name: projectId };
    access().grant();
    await expect.poll(() => router().url).toBe(expected);
  });

  it('leads on whom the platform has let in without telling who it is', async () => {
    const busy = new KnRequestError('Busy');
    // Without a token the failure itself decides, and this one asks for no step. Once a token
    // exists and no user is known, the same failure leads on to the projects, as that state is
    // checked before the failure's data.
    expect(await access().continueSignIn(busy)).toBe(false);
    TestBed.inject(TokenStorage).token = 'good';
    expect(await access().continueSignIn(busy, { params: { projectId: '7' } })).toBe(true);
    expect(router().url).toBe('/login/projects;projectId=7');
  });

  it('leads to the identity provider of the build, where there is one', async () => {
    // The manager picks its sign-in route once, when it is created, so the provider must be
    // configured before the first `access()`.
    startCore({ routes, authProvider: { authorizationEndpoint: 'https://identity.example' } });
    await access().deny();
    expect(router().url).toBe(`/login/${identityHoldSegment}`);
  });

  it('hands a typed password on, but never to the history of the window', async () => {
    const steps = { passwordChangeRequired: '/password-change', mfaStatus: `/login/${mfaSegment}` };
    const failures = [{ passwordChangeRequired: true }, { mfaStatus: 'MfaVerifyRequired' }];
    const handedOver: unknown[] = [];
    // The navigation's `info` is gone once it ends, so it is collected from the router's events
    // while it runs.
    router().events.subscribe(() => handedOver.push(router().currentNavigation()?.extras.info));
    for (const data of failures) {
      const failure = new KnRequestError('No', undefined, data);
      const known = { password: 'secret', params: { projectId: '7' } };
      expect(await access().continueSignIn(failure, known)).toBe(true);
      expect(router().url).toBe(steps[Object.keys(data)[0] as keyof typeof steps]);
      expect(handedOver).toContainEqual({ password: 'secret' });
      const state = JSON.stringify(TestBed.inject(Location).getState());
      // Finding the project first shows that the state did reach the history, so the missing
      // password is not due to an empty state.
      expect(state).toContain('projectId');
      expect(state).not.toContain('secret');
    }
    expect(await access().continueSignIn(new Error('No network'))).toBe(false);
  });
});
