import { inject } from '@angular/core';
import { CanActivateFn, Router } from '@angular/router';
import { ShellNavigationService } from '@app/content/navigation/navigation-service';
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

  const commands = navigation.nodeToCommands(node);
  if (!commands) return router.createUrlTree(['/']);
  const segments = navigation.getSegments(state);
  const [, ...expected] = commands;
  if (expected.every((segment, index) => segment === segments[index])) {
    navigation.current = node;
    return true;
  }
  console.log('No match, rerouting');
  return router.createUrlTree(commands);
};
