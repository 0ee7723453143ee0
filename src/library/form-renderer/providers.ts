import { InjectionToken, Provider, Type, inject } from '@angular/core';
import { ComponentRegistry } from '@library/foundation/forms/component-registry';
import {
  FormComponentRegistry,
  FormDescriptionListRegistry,
} from '@library/form-engine/form/form-component-registries';
import { KnFormComponentRegistry } from './registries/kn-form-component-registry';
import { KnFormDescriptionListRegistry } from './registries/kn-form-description-list-registry';

/**
 * The registries of a form, unless the application has bound its own. Every form binds them for itself: bound for
 * the whole application, all the inputs there are would load before anyone signs in.
 */
export const FormRegistryProviders: Provider[] = [
  withDefault(FormComponentRegistry, KnFormComponentRegistry),
  withDefault(FormDescriptionListRegistry, KnFormDescriptionListRegistry),
];

function withDefault(token: InjectionToken<ComponentRegistry>, type: Type<ComponentRegistry>): Provider {
  return {
    provide: token,
    useFactory: () => inject(token, { optional: true, skipSelf: true }) ?? inject(type),
  };
}
