/*
 * Binds every late token to the factory that supplies its value. provideScreens turns the table of
 * factories into environment providers, from which LateProviders makes one injector below that of
 * the application. A factory runs when its token is first asked for there, and the injector keeps
 * the result. Factories inject from that same injector, so one may ask for the token of another,
 * wherever it stands in the table.
 */
import { EnvironmentProviders, InjectionToken, inject, makeEnvironmentProviders } from '@angular/core';
import { KnFilterAstNodeAdapter } from '@library/filters-tables/filters/kn-filter-ast-node-adapter';
import { KnFilterEntryAdapter } from '@library/filters-tables/filters/kn-filter-entry-adapter';
import { KnFilterEntryDataDescriptorAdapter } from '@library/filters-tables/filters/kn-filter-entry-data-descriptor-adapter';
import { KnFilterSerializer } from '@library/filters-tables/filters/kn-filter-serializer';
import { WindowWrapper } from '@library/foundation/device/window-wrapper';
import { ContextProvider } from '@library/foundation/expressions/context-provider';
import { DefaultLocationProvider } from '@library/foundation/location/default-location-provider';
import { GoogleLocationProvider } from '@library/foundation/location/google-location-provider';
import { HierarchyUnitLoader } from '@library/foundation/hierarchy/hierarchy-unit-loader';
import { LocationProvider } from '@library/foundation/location/location-provider';
import { KnDataDisplayPlainTableComponentRegistry } from '@library/display/components/kn-data-display-plain-table-component-registry';
import { UserProvisioningCache } from '@library/user-provisioning/user-provisioning-cache';
import { TranslateService } from '@ngx-translate/core';
import { BarcodeScannerModal } from '../content/barcode-scanner/barcode-scanner-modal';
import { ShellDataDisplayComponentRegistry } from '../content/pdf/pdf-link/shell-data-display-component-registry';
import { AppLocalFileViewer } from '../content/local-files/app-local-file-viewer';
import { AppHierarchyUnitLoader } from '../content/offline/app-hierarchy-unit-loader';
import { PlatformConfig } from '../core/config/platform-config';
import { AppContextProvider } from '../core/context/app-context-provider';
import { ShellDataDisplayService } from '../core/display/shell-data-display-service';
import { ConditionEvaluator } from '../core/permissions/condition-evaluator';
import { AppDataDescriptorPermissionController } from '../core/permissions/data-descriptor-permission-controller';
import { AppCompanyFormProvider } from '../core/users/app-company-form-provider';
import { AppUserFormProvider } from '../core/users/app-user-form-provider';
import { AppUserProvisioningProvider } from '../core/users/app-user-provisioning-provider';
import { UserPreferencesService } from '../core/user-preferences-service';
import { lateTokens } from './late-tokens';

/**
 * Takes the type of the value out of a token: InjectionToken<T> gives T. Anything else gives
 * never, which no ordinary factory can return.
 */
type Bound<Token> = Token extends InjectionToken<infer T> ? T : never;

/**
 * The mapped type demands one factory for each key of lateTokens, with a result that fits its
 * token. A token added there without an entry here, or with one of the wrong type, does not
 * compile.
 */
const bindings: { [Name in keyof typeof lateTokens]: () => Bound<(typeof lateTokens)[Name]> } = {
  // The bucket, collection and user tokens all lead to this one class. It is injected, not made
  // with new, so the entries create no instances of their own.
  BucketDataDescriptorPermissionController: () => inject(AppDataDescriptorPermissionController),
  CollectionDataDescriptorPermissionController: () => inject(AppDataDescriptorPermissionController),
  CompanyFormProvider: () => inject(AppCompanyFormProvider),
  // The outer function is the factory and the inner one the value: whoever injects the token gets
  // a function that returns the class of the modal.
  BarcodeScannerModalProvider: () => () => BarcodeScannerModal,
  Conditions: () => inject(ConditionEvaluator),
  ContextProvider: () => inject(AppContextProvider),
  DataDisplayComponentRegistry: () => inject(ShellDataDisplayComponentRegistry),
  DataDisplayService: () => inject(ShellDataDisplayService),
  // The whole row is a link already.
  DataDisplayTableComponentRegistry: () => inject(KnDataDisplayPlainTableComponentRegistry),
  FilterAstNodeAdapter: () => new KnFilterAstNodeAdapter(),
  FilterEntryAdapter: () => new KnFilterEntryAdapter(),
  FilterEntryDataDescriptorAdapter: () => new KnFilterEntryDataDescriptorAdapter(),
  // Asks by token, so it receives whatever the entry for HierarchyUnitLoader supplies.
  FilterSerializer: () => new KnFilterSerializer(inject(HierarchyUnitLoader)),
  HierarchyUnitLoader: () => inject(AppHierarchyUnitLoader),
  LocalFileViewer: () => inject(AppLocalFileViewer),
  LocationProvider: createLocationProvider,
  // Even a plain number needs a function around it, because each entry is handed over as
  // useFactory.
  ProvisioningAsyncValidatorDebounce: () => 750,
  ProvisioningLists: () => inject(UserProvisioningCache),
  TablePreferencesProvider: () => inject(UserPreferencesService),
  UserDataDescriptorPermissionController: () => inject(AppDataDescriptorPermissionController),
  UserFormProvider: () => inject(AppUserFormProvider),
  UserProvisioningProvider: () => inject(AppUserProvisioningProvider),
};

/** Loads with the first signed-in screen. */
export function provideScreens(): EnvironmentProviders {
  // Object.keys gives plain strings. The cast holds because the type of the table admits the names
  // in lateTokens and no others.
  const names = Object.keys(bindings) as (keyof typeof lateTokens)[];
  // Conditions, for example, becomes a provider of lateTokens.Conditions whose factory injects
  // ConditionEvaluator. The wrapped result is accepted by environment injectors, not by the
  // providers of a component.
  return makeEnvironmentProviders(
    names.map((name) => ({ provide: lateTokens[name], useFactory: bindings[name] })),
  );
}

/** A tenant with a key for the maps service has maps and addresses. */
function createLocationProvider(): LocationProvider {
  // Read once, when the location provider is first asked for, and the choice then lasts as long as
  // the injector. A key that arrives later changes nothing, and lateProvidersGuard asks for a
  // restart when the tenant changes. Settings that are absent count as having no key.
  const key = inject(PlatformConfig).tenantSettings?.googleMapsApiKey;
  const [translate, window] = [inject(TranslateService), inject(WindowWrapper)];
  // ContextProvider is injected only where there is a key; without one it is not created on this
  // account.
  return key
    ? new GoogleLocationProvider(translate, window, key, inject(ContextProvider))
    : new DefaultLocationProvider(translate, window);
}
