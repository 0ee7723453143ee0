import { inject } from '@angular/core';
import { NavigationExtras, Router } from '@angular/router';

/**
 * What the navigation carries that opens the screen. A screen whose frame opens with it is created only after
 * that navigation has ended.
 */
export function openingNavigation(): NavigationExtras {
  const { currentNavigation, lastSuccessfulNavigation } = inject(Router);
  return (currentNavigation() ?? lastSuccessfulNavigation())?.extras ?? {};
}
