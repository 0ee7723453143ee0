/*
 * Sets up the sign-in screens for the specs. `startSignIn` configures the application with these
 * routes, `open` then draws the first address, and `url` tells where the router has ended up. The
 * configuration has to come first, because the other two take the router from the test bed.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Router, Routes, provideRouter, withComponentInputBinding } from '@angular/router';
import { RouterTestingHarness } from '@angular/router/testing';
import { forgetVisits, startCore } from '@app/core/testing/start-core';
import { provideComponentLibrary } from '@library/providers';
import { CompleteRegistration } from '../complete-registration/complete-registration';
import { LoginForm } from '../login-form/login-form';
import { Login } from '../login/login';
import { Mfa } from '../mfa/mfa';
import { PasswordChange } from '../password-change/password-change';
import { RequestPasswordChange } from '../request-password-change/request-password-change';
import { SelectProject } from '../select-project/select-project';
import { SsoCallback } from '../sso-callback/sso-callback';
import { TenantSelector } from '../tenant-selector/tenant-selector';
import { UserAccess } from '../user-access/user-access';

/**
 * Stands in for addresses that have no screen here, so that navigating to them succeeds and `url`
 * can be compared.
 */
@Component({ template: 'Elsewhere' })
class Elsewhere {}

/** The screens as the application arranges them, without the guards. */
const routes: Routes = [
  {
    path: 'login',
    component: UserAccess,
    children: [
      { path: '', pathMatch: 'full', component: Login },
      { path: 'form', component: LoginForm },
      { path: 'request-password-change', component: RequestPasswordChange },
      { path: 'mfa', component: Mfa },
      { path: 'projects', component: SelectProject },
      { path: 'sso', component: SsoCallback },
      { path: 'tenant', component: TenantSelector },
      { path: '**', component: Elsewhere },
    ],
  },
  { path: 'password-change', component: PasswordChange },
  { path: 'complete-registration', component: CompleteRegistration },
  { path: '**', component: Elsewhere },
];

/**
 * Taken from `startCore`, so the options follow its signature.
 */
type Options = Parameters<typeof startCore>[0];

/** A visit of somebody whom the device does not know. */
export function startSignIn({ providers = [], ...options }: Options = {}): void {
  // Clears what earlier visits left behind before the new application starts.
  forgetVisits();
  // The input binding hands route parameters to the screens: `projectId` in
  // `/login/tenant;projectId=7` reaches the input of that name.
  const router = provideRouter(routes, withComponentInputBinding());
  // The providers of the caller come last, and for the same token Angular takes the last one, so a
  // spec can replace what is set up here.
  startCore({ ...options, providers: [provideComponentLibrary(), router, providers] });
}

export async function open(address: string): Promise<void> {
  // The harness can be created once per test. Later moves within the same test go through
  // `navigateByUrl` of the router.
  await RouterTestingHarness.create(address);
}

/**
 * Includes matrix parameters, as in `/login;projectId=7`. It is a function because the address is
 * to be read anew at each call, for instance while polling.
 */
export const url = () => TestBed.inject(Router).url;
