import { ContextProvider } from '@library/foundation/expressions/context-provider';
import { HierarchyUnitLoader } from '@library/foundation/hierarchy/hierarchy-unit-loader';
import { LocationProvider } from '@library/foundation/location/location-provider';
import { DataDisplayService } from '@library/data/display/data-display-service';
import { Conditions } from './core/permissions/conditions';

/** What signed-in screens ask for. Each is bound in `screen-providers.ts`, or the application does not compile. */
export const lateTokens = {
  Conditions,
  ContextProvider,
  DataDisplayService,
  HierarchyUnitLoader,
  LocationProvider,
};
