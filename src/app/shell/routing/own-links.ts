import { DestroyRef, inject } from '@angular/core';
import { Router } from '@angular/router';
import { DOMEventHandler } from '@library/foundation/device/dom-event-handler';

/** Opens the pages that texts link to within the application, which they would otherwise start anew. */
export function followOwnLinks(): void {
  const router = inject(Router);
  inject(DOMEventHandler).register<MouseEvent>({
    event: 'click',
    listener: (event) => {
      const link = (event.target as Element).closest<HTMLAnchorElement>('.markdown a[href]');
      const { button, ctrlKey, metaKey, shiftKey, defaultPrevented } = event;
      if (!link || button || ctrlKey || metaKey || shiftKey || defaultPrevented) return;
      const route = findOwnRoute(link.href, document.baseURI);
      if (route === undefined || (link.target && link.target !== '_self')) return;
      event.preventDefault();
      if (route) void router.navigateByUrl(route);
    },
    destroy: inject(DestroyRef),
  });
}

/** Nothing for an address that is not ours; an empty route for a place on the same page, which texts can't have. */
export function findOwnRoute(address: string, base: string): string | undefined {
  const { origin, pathname, search, hash } = new URL(address);
  const root = new URL(base);
  if (origin !== root.origin || !pathname.startsWith(root.pathname)) return undefined;
  if (hash.startsWith('#/')) return hash.slice(1);
  const path = pathname.slice(root.pathname.length);
  if (path.startsWith('assets/')) return undefined;
  return hash && !path ? '' : `/${path}${search}`;
}
