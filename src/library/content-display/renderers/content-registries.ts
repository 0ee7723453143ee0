import { InjectionToken } from '@angular/core';
import { ComponentRegistry } from '@library/foundation/forms/component-registry';

/** What shows the fields of published content. An application may bind its own; each kind has a default. */
export const PageComponentRegistry = new InjectionToken<ComponentRegistry>('PageComponentRegistry');
export const ViewComponentRegistry = new InjectionToken<ComponentRegistry>('ViewComponentRegistry');
export const CollectionItemComponentRegistry = new InjectionToken<ComponentRegistry>(
  'CollectionItemComponentRegistry',
);
