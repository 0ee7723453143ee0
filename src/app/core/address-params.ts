import { ActivatedRouteSnapshot, Params } from '@angular/router';

type Route = Partial<Pick<ActivatedRouteSnapshot, 'routeConfig'>> &
  Pick<ActivatedRouteSnapshot, 'params' | 'url'>;

/** As the router has them, but what the path names counts: an answer after ";" may be called as a part of it is. */
export function paramsOf({ routeConfig, params, url }: Route): Params {
  const parts = routeConfig?.path?.split('/') ?? [];
  const named = parts.flatMap((part, index) =>
    part.startsWith(':') ? [[part.slice(1), url[index].path]] : [],
  );
  return { ...params, ...Object.fromEntries(named) };
}

/** What stands after ";": the answers that a new form begins with. */
export const answersIn = ({ url }: Pick<ActivatedRouteSnapshot, 'url'>): Params =>
  url.at(-1)?.parameters ?? {};
