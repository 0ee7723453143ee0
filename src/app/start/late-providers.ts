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
import { PlatformConfig } from '../core/config/platform-config';
import { PageHistory } from '../core/page-history';
import { Restart } from '../core/restart/restart';
import { loadScreenProviders } from './way-home';

/** What only signed-in screens ask for loads before the first of them: the sign-in screen does not wait for it. */
@Service()
export class LateProviders {
  /** Whose screens the page has shown. */
  tenant?: string | null;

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

/** The maps of a tenant, and whatever else its screens have loaded, last as long as the page: another gets a new one. */
export const lateProvidersGuard: CanActivateFn = async (_route, { url }) => {
  const [providers, history, restart] = [inject(LateProviders), inject(PageHistory), inject(Restart)];
  const { tenant } = inject(PlatformConfig);
  await providers.load();
  providers.tenant ??= tenant;
  if (providers.tenant === tenant) return true;
  const isStarting = await restart.forUser(() => history.rename(url));
  return isStarting ? new Promise(() => undefined) : true;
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
