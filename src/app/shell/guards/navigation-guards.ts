import { inject } from '@angular/core';
import {
  ActivatedRouteSnapshot,
  GuardResult,
  RedirectCommand,
  Router,
  RouterStateSnapshot,
} from '@angular/router';
import { ShellNavigationService } from '@app/content/navigation/navigation-service';
import { ProjectStructure } from '@app/content/navigation/project-structure';
import { namesContent } from '@app/content/node/node-target';
import { Authentication } from '@app/core/session/auth-service';
import { errorSegment } from '@app/core/route-segments';
import { ErrorType } from '@sdk';

/** Brings the project's navigation; whom the platform refuses it is signed out. */
export async function structureGuard(): Promise<boolean> {
  const auth = inject(Authentication);
  await inject(ProjectStructure).load();
  return auth.isAuthenticated;
}

/** Opens a node for whom it is meant, at the address that belongs to it. */
export async function nodeGuard(
  route: ActivatedRouteSnapshot,
  state: RouterStateSnapshot,
): Promise<GuardResult> {
  const navigation = inject(ShellNavigationService);
  const structure = inject(ProjectStructure);
  const router = inject(Router);
  const refuse = (type: ErrorType) => router.createUrlTree(['/', errorSegment, { type }]);

  const find = () => navigation.getNode(route.params['nodeId'] as string);
  const known = find();
  // It may have been published since the navigation came.
  const answer = known ? 'published' : await structure.settle();
  const node = known ?? find();
  if (!node && answer !== 'published') {
    // Another try, or the network's return, opens the address that is still there.
    return new RedirectCommand(refuse(ErrorType.Connection), { browserUrl: state.url });
  }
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
}
