/*
 * Puts the kit page at "kit", loaded on demand behind a guard, with the exhibits as its child
 * routes.
 */
import { Routes } from '@angular/router';
import { exhibits } from './kit/exhibits';
import { lateProvidersGuard } from './start/late-providers';

/** Pages for developers; production builds have none. */
export const developerRoutes: Routes = [
  {
    path: 'kit',
    canActivate: [lateProvidersGuard],
    loadComponent: () => import('./kit/kit-page').then((file) => file.KitPage),
    children: exhibits,
  },
];
