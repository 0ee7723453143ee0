import { inject } from '@angular/core';
import {
  ActivatedRouteSnapshot,
  GuardResult,
  RedirectCommand,
  Route,
  Router,
  UrlTree,
} from '@angular/router';
import { errorTexts } from '@app/content/error-message/error-texts';
import { ShellNavigationService } from '@app/content/navigation/navigation-service';
import { ProjectStructure } from '@app/content/navigation/project-structure';
import { namesContent } from '@app/content/node/node-target';
import { EditedDataService } from '@app/core/edited-data/edited-data-service';
import { Authentication } from '@app/core/session/auth-service';
import { PageHistory } from '@app/core/page-history';
import { errorSegment } from '@app/core/route-segments';
import { injectText } from '@library/foundation/dictionaries/inject-text';
import { SharedTermsTK } from '@library/foundation/dictionaries/shared-terms';
import { ToastService } from '@library/kit/toast/toast.service';
import { ErrorType, StructureNode } from '@sdk';

/** Brings the project's navigation; whom the platform refuses it is signed out. */
export async function structureGuard(): Promise<boolean> {
  const auth = inject(Authentication);
  await inject(ProjectStructure).load();
  return auth.isAuthenticated;
}

/** The home page may have an address of its own. */
export function homeGuard(): GuardResult {
  const { home } = inject(ShellNavigationService);
  return home.length === 1 || inject(Router).createUrlTree(home);
}

/** Opens a node for whom it is meant, at the address that belongs to it. */
export async function nodeGuard({ routeConfig }: ActivatedRouteSnapshot): Promise<GuardResult> {
  const [navigation, refuse] = [inject(ShellNavigationService), injectRefusal()];
  const found = await findNode(routeConfig!);
  if (typeof found === 'number') return refuse(found);
  if (found instanceof UrlTree) return found;
  navigation.current = found;
  return true;
}

/** Where a link leads nowhere, whoever has typed something stays with it. A step back must lead out, and is asked about. */
export async function nodeAheadGuard(route: Route): Promise<GuardResult> {
  const [router, editedData, toasts] = [inject(Router), inject(EditedDataService), inject(ToastService)];
  const [refuse, text] = [injectRefusal(), injectText()];
  const navigation = router.currentNavigation()!;
  const isStep = inject(PageHistory).target !== undefined;
  const found = await findNode(route);
  if (found instanceof UrlTree) return found;
  if (typeof found !== 'number') return true;
  if (!editedData.edited || isStep) return refuse(found);
  // Another navigation may have begun meanwhile.
  if (router.currentNavigation() !== navigation) return false;
  toasts.error(text(errorTexts[found] ?? SharedTermsTK.ErrorUnknown));
  navigation.abort();
  return false;
}

/** The node that the address means, where the address leads on, or what is wrong with it. */
async function findNode({ children = [] }: Route): Promise<StructureNode | UrlTree | ErrorType> {
  const [navigation, structure, router] = [
    inject(ShellNavigationService),
    inject(ProjectStructure),
    inject(Router),
  ];
  const { extractedUrl, finalUrl = extractedUrl } = router.currentNavigation()!;
  const segments = finalUrl.root.children['primary'].segments.map(({ path }) => path);
  const [, nodeId, name] = segments;

  const find = () => navigation.getNode(nodeId);
  const known = find();
  // It may have been published since the navigation came.
  const answer = known ? 'published' : await structure.settle();
  const node = known ?? find();
  if (!node) return answer === 'published' ? ErrorType.NotFound : ErrorType.Connection;
  if (!navigation.canAccessNode(node)) return ErrorType.Unauthorized;

  // A record or a page that is named below the node need not be the node's own.
  const isNamed = children.some(
    ({ path, data = {} }) => namesContent({ data }) && path?.split('/')[0] === name,
  );
  const commands = navigation.nodeToCommands(node);
  if (isNamed || commands?.slice(1).every((segment, index) => segment === segments[index])) return node;
  if (!commands) return router.createUrlTree(['/']);
  console.log('No match, rerouting');
  return router.createUrlTree(commands);
}

function injectRefusal(): (type: ErrorType) => GuardResult {
  const router = inject(Router);
  const { extractedUrl } = router.currentNavigation()!;
  return (type) => {
    const page = router.createUrlTree(['/', errorSegment, { type }]);
    // Another try, or the network's return, opens the address that is still there.
    return type === ErrorType.Connection ? new RedirectCommand(page, { browserUrl: extractedUrl }) : page;
  };
}
