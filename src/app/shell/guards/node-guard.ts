import { inject } from '@angular/core';
import { CanActivateFn, Router } from '@angular/router';
import { ShellNavigationService } from '@app/content/navigation/navigation-service';
import { namesContent } from '@app/content/node/node-target';
import { errorSegment } from '@app/core/route-segments';
import { ErrorType } from '@sdk';

/** Opens a node for whom it is meant, at the address that belongs to it. */
export const nodeGuard: CanActivateFn = (route, state) => {
  const navigation = inject(ShellNavigationService);
  const router = inject(Router);
  const refuse = (type: ErrorType) => router.createUrlTree(['/', errorSegment, { type }]);

  const node = navigation.getNode(route.params['nodeId'] as string);
  if (!node) return refuse(ErrorType.NotFound);
  if (!navigation.canAccessNode(node)) return refuse(ErrorType.Unauthorized);

  // A record or a page that is named below the node need not be the node's own.
  const isNamed = !!route.firstChild && namesContent(route.firstChild);
  const commands = navigation.nodeToCommands(node);
  const segments = navigation.getSegments(state);
  if (isNamed || commands?.slice(1).every((segment, index) => segment === segments[index])) {
    navigation.current = node;
    return true;
  }
  if (!commands) return router.createUrlTree(['/']);
  console.log('No match, rerouting');
  return router.createUrlTree(commands);
};
