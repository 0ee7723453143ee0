import { Routes } from '@angular/router';
import { developerRoutes } from './developer-routes';

/** The only importer of screens; each loads when it is opened. */
export const routes: Routes = [...developerRoutes];
