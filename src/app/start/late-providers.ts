import {
  EnvironmentInjector,
  InjectionToken,
  Provider,
  Service,
  createEnvironmentInjector,
  inject,
  runInInjectionContext,
} from '@angular/core';
import { CanActivateFn } from '@angular/router';
import { loadScreenProviders } from './way-home';

/** What only signed-in screens ask for loads before the first of them: the sign-in screen does not wait for it. */
@Service()
export class LateProviders {
  private readonly parent = inject(EnvironmentInjector);
  private injector?: EnvironmentInjector;

  async load(): Promise<void> {
    const { provideScreens } = await loadScreenProviders();
    this.injector ??= createEnvironmentInjector([provideScreens()], this.parent);
  }

  get<T>(token: InjectionToken<T>): T {
    if (!this.injector) throw new Error(`LateProviders.get: ${token} is asked for before it has loaded`);
    return this.injector.get(token, undefined, { self: true });
  }
}

export const lateProvidersGuard: CanActivateFn = async () => {
  await inject(LateProviders).load();
  return true;
};

/** For guards and resolvers that only signed-in users meet. */
export function late<Asked extends unknown[], Result>(
  load: () => Promise<(...asked: Asked) => Result | Promise<Result>>,
) {
  return async (...asked: Asked): Promise<Result> => {
    const injector = inject(EnvironmentInjector);
    const answer = await load();
    return runInInjectionContext(injector, () => answer(...asked));
  };
}

/** Lets everything in the application inject what `screen-providers.ts` binds. */
export const provideLate = (...tokens: InjectionToken<unknown>[]): Provider[] =>
  tokens.map((token) => ({ provide: token, useFactory: () => inject(LateProviders).get(token) }));
