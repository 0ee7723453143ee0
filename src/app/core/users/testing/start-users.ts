/*
 * Builds the testing module in which the library's abstract tokens lead to the implementations of
 * the app, then signs somebody in. The steps after the setup are awaited one by one: tenant
 * settings, login, lists. When the promise resolves, a test can inject form services and ask them
 * at once.
 */
import { Provider } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { AppContextProvider } from '@app/core/context/app-context-provider';
import { Authentication } from '@app/core/session/auth-service';
import { TenantSettingsService } from '@app/core/session/tenant-settings-service';
import { forgetVisits, startCore } from '@app/core/testing/start-core';
import { ContextProvider } from '@library/foundation/expressions/context-provider';
import { TenantFeatureFlagProvider } from '@app/core/config/tenant-feature-flag-provider';
import { DataDisplayService } from '@library/data/display/data-display-service';
import { KnDataDisplayService } from '@library/display/kn-data-display-service';
import { FeatureFlagProvider } from '@library/foundation/feature-flag-provider';
import { HierarchyUnitLoader } from '@library/foundation/hierarchy/hierarchy-unit-loader';
import { KnHierarchyUnitLoader } from '@library/inputs/hierarchy/kn-hierarchy-unit-loader';
import { provideComponentLibrary } from '@library/providers';
import { CompanyFormProvider } from '@library/user-provisioning/company-form-provider';
import { UserFormProvider } from '@library/user-provisioning/user-form-provider';
import { UserProvisioningCache } from '@library/user-provisioning/user-provisioning-cache';
import { UserProvisioningProvider } from '@library/user-provisioning/user-provisioning-provider';
import { ProvisioningLists } from '../provisioning-lists';
import { AppCompanyFormProvider } from '../app-company-form-provider';
import { AppUserFormProvider } from '../app-user-form-provider';
import { AppUserProvisioningProvider } from '../app-user-provisioning-provider';

/** What the forms of users need, with the lists of somebody who is signed in to the local platform. */
export async function startUsers(username: string, providers: Provider[] = []): Promise<void> {
  // A single test may call this several times in a row, once for each username it compares.
  forgetVisits();
  // With `useExisting` a token is another name for the one instance of the app's class. A test
  // that injects AppUserProvisioningProvider and sets a flag on it thus changes the very object
  // that the library gets through UserProvisioningProvider. The caller's providers stand last, so
  // they win over those above for the same token.
  startCore({
    routes: [{ path: '**', children: [] }],
    providers: [
      { provide: ContextProvider, useExisting: AppContextProvider },
      { provide: CompanyFormProvider, useExisting: AppCompanyFormProvider },
      { provide: UserFormProvider, useExisting: AppUserFormProvider },
      { provide: UserProvisioningProvider, useExisting: AppUserProvisioningProvider },
      { provide: ProvisioningLists, useExisting: UserProvisioningCache },
      { provide: DataDisplayService, useExisting: KnDataDisplayService },
      { provide: HierarchyUnitLoader, useExisting: KnHierarchyUnitLoader },
      provideComponentLibrary(),
      { provide: FeatureFlagProvider, useExisting: TenantFeatureFlagProvider },
      providers,
    ],
  });
  await TestBed.inject(TenantSettingsService).sync();
  // One password serves whichever username a test passes in.
  await TestBed.inject(Authentication).login({ username, password: 'veldra-demo-1' });
  // The only route here has no guard, so nothing else would load the lists. They depend on who is
  // signed in and therefore come after the login.
  await TestBed.inject(UserProvisioningCache).init();
}
