import { Injector, inject } from '@angular/core';
import { CanMatchFn, Router } from '@angular/router';

/**
 * Opens a link that names its company and its project. It decides before the router asks the present screen, which is
 * thus asked once, for the place where the link leads.
 */
export const externalLinkGuard: CanMatchFn = async (_route, segments, { params, queryParams }) => {
  const [injector, router] = [inject(Injector), inject(Router)];
  const navigation = router.currentNavigation()!;
  const { ExternalLinkOpener } = await import('./external-link-opener');
  // Another navigation may have begun meanwhile.
  if (router.currentNavigation() !== navigation) return false;
  return injector.get(ExternalLinkOpener).open(navigation, params, segments, queryParams);
};
