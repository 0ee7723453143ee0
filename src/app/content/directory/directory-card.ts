import { Router, UrlTree } from '@angular/router';
import { nodeSegment } from '@app/core/route-segments';
import { Image } from '@sdk';
import { isOutside } from '../navigation/node-commands';
import { ShellNavigationService } from '../navigation/navigation-service';

export interface DirectoryButton {
  link?: string;
  label?: string;
  icon?: Image[];
}

/** Where a card leads: to a page of the application, to an address outside, or out of the session. */
export type CardTarget = { link: UrlTree } | { href: string } | { logout: true };

/** Nothing for a button that leads nowhere, or where the user may not go. */
export function findCardTarget(
  { link }: DirectoryButton,
  router: Router,
  navigation: ShellNavigationService,
): CardTarget | undefined {
  const address = link?.trim();
  if (!address) return undefined;
  if (isOutside(address)) return { href: address };
  if (address === '/logout') return { logout: true };
  // As a tree it keeps its parameters, which a router link would take for a part of the name.
  const route = router.parseUrl(address);
  const [first, second] = route.root.children['primary']?.segments ?? [];
  const node = first?.path === nodeSegment && second ? navigation.getNode(second.path) : null;
  return node && !navigation.canAccessNode(node) ? undefined : { link: route };
}
