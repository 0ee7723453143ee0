/*
 * Runs the guard within Angular's test injector, on a route that carries nothing but its list of
 * guards. The cases mix plain values, promises and observables as answers. They pin the early
 * stop, the passing on of a redirect and the result for an empty list.
 */
import { TestBed } from '@angular/core/testing';
import type { ActivatedRouteSnapshot, CanActivateFn, RouterStateSnapshot } from '@angular/router';
import { Router } from '@angular/router';
import { inject } from '@angular/core';
import { of } from 'rxjs';
import { RunSeriallyGuard } from './run-serially-guard';

const state = {} as RouterStateSnapshot;
const activate = (...guards: CanActivateFn[]) =>
  TestBed.inject(RunSeriallyGuard).canActivate(
    { data: { guards } } as unknown as ActivatedRouteSnapshot,
    state,
  );

describe('RunSeriallyGuard', () => {
  it('allows a route when every guard does', async () => {
    // inject throws outside an injection context, so this guard can answer only if it is called
    // within one.
    const usesServices: CanActivateFn = () => !!inject(Router);
    expect(
      await activate(
        usesServices,
        () => of(true),
        () => Promise.resolve(true),
      ),
    ).toBe(true);
  });

  it('stops at the first refusal', async () => {
    const third = vi.fn();
    expect(
      await activate(
        () => true,
        () => Promise.resolve(false),
        third,
      ),
    ).toBe(false);
    // The untouched spy proves that the loop ended at the false before it.
    expect(third).not.toHaveBeenCalled();
  });

  it('takes a redirect as the refusal', async () => {
    const signIn = TestBed.inject(Router).parseUrl('/sign-in');
    const next = vi.fn();
    // The very UrlTree must come back, as a mere false would cancel the navigation without
    // redirecting.
    expect(await activate(() => signIn, next)).toBe(signIn);
    expect(next).not.toHaveBeenCalled();
  });

  it('allows a route without guards, with a warning', async () => {
    const warn = vi.spyOn(console, 'warn').mockReturnValue();
    expect(await activate()).toBe(true);
    expect(warn).toHaveBeenCalledWith('RunSeriallyGuard: no guards found');
  });
});
