/*
 * Binds the abstract tokens of the library and of the permissions to the classes that serve them
 * on signed-in screens. Four are aliases of injectable classes; the location provider is built by
 * a factory, because its class depends on the settings of the tenant.
 */
import { EnvironmentProviders, inject, makeEnvironmentProviders } from '@angular/core';
import { DataDisplayService } from '@library/data/display/data-display-service';
import { KnDataDisplayService } from '@library/display/kn-data-display-service';
import { WindowWrapper } from '@library/foundation/device/window-wrapper';
import { ContextProvider } from '@library/foundation/expressions/context-provider';
import { HierarchyUnitLoader } from '@library/foundation/hierarchy/hierarchy-unit-loader';
import { DefaultLocationProvider } from '@library/foundation/location/default-location-provider';
import { GoogleLocationProvider } from '@library/foundation/location/google-location-provider';
import { LocationProvider } from '@library/foundation/location/location-provider';
import { KnHierarchyUnitLoader } from '@library/inputs/hierarchy/kn-hierarchy-unit-loader';
import { TranslateService } from '@ngx-translate/core';
import { PlatformConfig } from './core/config/platform-config';
import { AppContextProvider } from './core/context/app-context-provider';
import { ConditionEvaluator } from './core/permissions/condition-evaluator';
import { Conditions } from './core/permissions/conditions';

/**
 * What signed-in screens ask for by token. Every token stands in `lateTokens` too, which the application binds from
 * its start.
 */
export function provideScreens(): EnvironmentProviders {
  // The aliases share one instance with whoever injects the class directly; `useClass` would
  // create a second one with a state of its own.
  return makeEnvironmentProviders([
    { provide: Conditions, useExisting: ConditionEvaluator },
    { provide: ContextProvider, useExisting: AppContextProvider },
    { provide: DataDisplayService, useExisting: KnDataDisplayService },
    { provide: HierarchyUnitLoader, useExisting: KnHierarchyUnitLoader },
    { provide: LocationProvider, useFactory: createLocationProvider },
  ]);
}

/** A tenant with a key for the maps service has maps and addresses. */
function createLocationProvider(): LocationProvider {
  // Read once, when the location provider is first asked for: the tenant settings must be there by
  // then, since a key that arrives later does not change the choice. Missing settings count as no
  // key.
  const key = inject(PlatformConfig).tenantSettings?.googleMapsApiKey;
  const [translate, window] = [inject(TranslateService), inject(WindowWrapper)];
  // All `inject` calls happen while the factory runs, as they must. The context is asked for only
  // with a key, as the default provider does without it.
  return key
    ? new GoogleLocationProvider(translate, window, key, inject(ContextProvider))
    : new DefaultLocationProvider(translate, window);
}
