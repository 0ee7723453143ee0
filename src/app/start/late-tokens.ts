import { ContextProvider } from '@library/foundation/expressions/context-provider';
import { HierarchyUnitLoader } from '@library/foundation/hierarchy/hierarchy-unit-loader';
import { LocationProvider } from '@library/foundation/location/location-provider';
import {
  BucketDataDescriptorPermissionController,
  CollectionDataDescriptorPermissionController,
  UserDataDescriptorPermissionController,
} from '@library/data/descriptors/permission-controller';
import {
  DataDisplayComponentRegistry,
  DataDisplayTableComponentRegistry,
} from '@library/display/components/data-display-component-registry';
import { BarcodeScannerModalProvider } from '@library/inputs/barcode-scanner/barcode-scanner-modal-provider';
import { DataDisplayService } from '@library/data/display/data-display-service';
import { FilterAstNodeAdapter } from '@library/filters-tables/filters/filter-ast-node-adapter';
import { FilterEntryAdapter } from '@library/filters-tables/filters/filter-entry-adapter';
import { FilterEntryDataDescriptorAdapter } from '@library/filters-tables/filters/filter-entry-data-descriptor-adapter';
import { FilterSerializer } from '@library/filters-tables/filters/filter-serializer';
import { LocalFileViewer } from '@library/kit/link-target/local-file-viewer';
import { TablePreferencesProvider } from '@library/filters-tables/table/table-preferences';
import { ProvisioningAsyncValidatorDebounce } from '@library/user-provisioning/async-validator-debounce';
import { CompanyFormProvider } from '@library/user-provisioning/company-form-provider';
import { UserFormProvider } from '@library/user-provisioning/user-form-provider';
import { UserProvisioningProvider } from '@library/user-provisioning/user-provisioning-provider';
import { Conditions } from '../core/permissions/conditions';
import { ProvisioningLists } from '../core/users/provisioning-lists';

/** What signed-in screens ask for. Each is bound in `screen-providers.ts`, or the application does not compile. */
export const lateTokens = {
  BarcodeScannerModalProvider,
  BucketDataDescriptorPermissionController,
  CollectionDataDescriptorPermissionController,
  CompanyFormProvider,
  Conditions,
  ContextProvider,
  DataDisplayComponentRegistry,
  DataDisplayService,
  DataDisplayTableComponentRegistry,
  FilterAstNodeAdapter,
  FilterEntryAdapter,
  FilterEntryDataDescriptorAdapter,
  FilterSerializer,
  HierarchyUnitLoader,
  LocalFileViewer,
  LocationProvider,
  ProvisioningAsyncValidatorDebounce,
  ProvisioningLists,
  TablePreferencesProvider,
  UserDataDescriptorPermissionController,
  UserFormProvider,
  UserProvisioningProvider,
};
