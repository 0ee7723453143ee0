/*
 * Puts the route tables of the API into one Router, each under the audience that may call it:
 * anyone, application or user. The control table is handed in by the caller and joins those open
 * to anyone.
 */
import type { Routes } from '../call.ts';
import { Router } from '../routing.ts';
import { assetFileRoutes, assetRoutes } from './assets.ts';
import { bulkUserRoutes } from './bulk-users.ts';
import { companyRoutes } from './companies.ts';
import { contentRoutes } from './content.ts';
import { downloadRoutes } from './downloads.ts';
import { embeddedPageRoutes } from './embedded-pages.ts';
import { externalDataRoutes } from './external-data.ts';
import { fileRoutes } from './files.ts';
import { formDataRoutes } from './form-data.ts';
import { grantRoutes } from './grants.ts';
import { directoryRoutes, identityProviderRoutes } from './identity-provider.ts';
import { meRoutes, signedInMeRoutes } from './me.ts';
import { reportRoutes } from './reports.ts';
import { openTenantRoutes, tenantRoutes } from './tenant.ts';
import { translationRoutes } from './translations.ts';
import { unitRoutes } from './units.ts';
import { userRoutes } from './users.ts';

/** All addresses, by who may call them. */
export function createRouter(control: Routes): Router {
  // The audience has to suit the handlers. Those that call demand, such as GET /v0/units, need a
  // signed-in user and end in a 401 without one, while openTenantRoutes gets by without a user.
  return new Router()
    .add(
      'anyone',
      control,
      grantRoutes,
      identityProviderRoutes,
      translationRoutes,
      assetFileRoutes,
      embeddedPageRoutes,
    )
    .add('application', openTenantRoutes, directoryRoutes, meRoutes)
    .add(
      'user',
      signedInMeRoutes,
      tenantRoutes,
      userRoutes,
      bulkUserRoutes,
      companyRoutes,
      unitRoutes,
      assetRoutes,
    )
    .add('user', contentRoutes, formDataRoutes, fileRoutes, externalDataRoutes, downloadRoutes, reportRoutes);
}
