import { Routes } from '@angular/router';
import { exhibits } from './kit/exhibits';

/** Pages for developers; production builds have none. */
export const developerRoutes: Routes = [
  {
    path: 'kit',
    loadComponent: () => import('./kit/kit-page').then((file) => file.KitPage),
    children: exhibits,
  },
];
