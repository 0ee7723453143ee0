import { Params, UrlSegment } from '@angular/router';
import { LegacyRouteAdapter } from '../routing/legacy-route-adapter';

/** What stands before the address in the project: "e", the company and the project. */
const named = 3;

/** Where a link leads in its project; what it asks for after "?" belongs to the last part there. */
export function toProjectAddress(link: UrlSegment[], query: Params): string {
  const path = link.slice(named).join('/');
  if (!path) return '/';
  return LegacyRouteAdapter.transform(`/${path}${new UrlSegment('', query).toString()}`).url;
}
