import { Injector, inject } from '@angular/core';
import { CanMatchFn } from '@angular/router';

/**
 * Opens a link that names its company and its project. It decides before the router asks the present screen, which is
 * thus asked once, for the place where the link leads.
 */
export const externalLinkGuard: CanMatchFn = async (_route, segments, { params, queryParams }) => {
  const injector = inject(Injector);
  const { ExternalLinkOpener } = await import('./external-link-opener');
  return injector.get(ExternalLinkOpener).open(params, segments, queryParams);
};
