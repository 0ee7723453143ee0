/*
 * Reduces a list of route guards to a single answer, whether they reply with a value, a promise or
 * an observable.
 */
import { EnvironmentInjector, Service, inject, runInInjectionContext } from '@angular/core';
import type {
  ActivatedRouteSnapshot,
  CanActivateFn,
  GuardResult,
  MaybeAsync,
  RouterStateSnapshot,
} from '@angular/router';
import { RedirectCommand, UrlTree } from '@angular/router';
import { firstValueFrom, isObservable } from 'rxjs';

/** Runs the guards in the route's data one after another; the first refusal or redirect decides. */
@Service()
export class RunSeriallyGuard {
  private readonly injector = inject(EnvironmentInjector);

  async canActivate(route: ActivatedRouteSnapshot, state: RouterStateSnapshot): Promise<GuardResult> {
    const guards = route.data['guards'] as CanActivateFn[] | undefined;
    if (!guards?.length) {
      console.warn('RunSeriallyGuard: no guards found');
      return true;
    }
    for (const guard of guards) {
      // The context is entered anew for each guard, because it does not outlast an await. A guard
      // can therefore inject only before its own first await.
      const result = await settle(runInInjectionContext(this.injector, () => guard(route, state)));
      if (result === false || result instanceof UrlTree || result instanceof RedirectCommand) return result;
    }
    return true;
  }
}

/**
 * An observable counts by its first value; one that completes without any gives false instead of
 * rejecting with an EmptyError.
 */
const settle = (result: MaybeAsync<GuardResult>) =>
  isObservable(result) ? firstValueFrom(result, { defaultValue: false }) : result;
